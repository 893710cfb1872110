#include "core/new_player.h"
#include "engine/draw/sprite.h"
#include "engine/objects/world.h"
#include "song_on_stage.h"
#include "stage/animation_triggers.h"
#include "stage/beat_trigger.h"
#include "stage/character_config.h"
#include "stage/placing.h"
#include "stage/random_choices.h"
#include "stage/shakes.h"
#include "stage/time_music_trigger.h"
#include "ui/widgets/conditions.h"
#include "ui/widgets/show_animation.h"

using namespace quorvel;

namespace {

struct Gong : DoTrigger {
  void Trigger() override { ++rung; }
  int rung = 0;
  FIELDS(Gong, DoTrigger)
};
REGISTER(Gong)

class StageHelpers : public NewPlayer {
 protected:
  std::vector<Ref<Object>> Three() {
    std::vector<Ref<Object>> things;
    for (int i = 0; i < 3; ++i) things.push_back(Object::Make("thing"));
    return things;
  }
  static int Shown(const std::vector<Ref<Object>>& things) {
    return int(std::ranges::count_if(things, [](auto& thing) { return thing->IsActive(); }));
  }
  void Frames(float seconds) {
    for (int i = 0; i < std::lround(seconds * 10); ++i) world.Frame(0.1f);
  }

  World world;
  Object& box = Object::Make("box");
  Gong& gong = box.Add<Gong>();
};

}  // namespace

TEST_F(StageHelpers, AnyOfNothingIsNothingAndAMissingDelayIsNone) {
  auto& random = box.Add<RandomEnable>();
  auto& sprites = box.Add<RandomEnableSprite>();
  sprites.spriteRenderer = box.Add<Sprite>();
  random.RandomEnableObject();
  random.RandomEnableObjectDelay();
  box.Add<ChangeMaterialColor>().ChangeColor();
  LogCapture log;
  sprites.RandomEnableSpriteInstant();
  sprites.RandomEnableSpriteWithDelay();
  EXPECT_EQ(log.lines.size(), 2u);

  random.objects = Three();
  random.RandomEnableObject();
  EXPECT_EQ(Shown(random.objects), 1);
  for (auto& thing : random.objects) thing->SetActive(false);
  random.RandomEnableObjectDelay();
  Frames(0.1f);
  EXPECT_EQ(Shown(random.objects), 1);
  for (auto& thing : random.objects) thing->SetActive(false);
  random.timeDelays = {0.5f, 0.5f, 0.5f};
  random.RandomEnableObjectDelay();
  Frames(0.3f);
  EXPECT_EQ(Shown(random.objects), 0);
  Frames(0.3f);
  EXPECT_EQ(Shown(random.objects), 1);
}

TEST_F(StageHelpers, ThingsAreThereWhenAllConditionsAreMet) {
  auto& memory = box.Add<ObjectEnableByPlayerPref>();
  memory.key = "lamp";
  memory.value = "lit";
  auto& elsewhere = box.Add<ObjectEnableByGameModeCondition>();
  elsewhere.notInMode = true;
  Object& lamp = Object::Make("lamp");
  auto& manager = box.Add<ObjectEnableManager>([&](ObjectEnableManager& made) {
    made.objectEnables = {memory, elsewhere};
    made.listObject = {lamp};
  });
  EXPECT_FALSE(lamp.IsActive());
  memory.SetEnable(true);
  manager.delay = 0.5f;
  manager.UpdateObjectEnable();
  Frames(0.3f);
  EXPECT_FALSE(lamp.IsActive());
  Frames(0.3f);
  EXPECT_TRUE(lamp.IsActive());
  memory.SetEnable(false);
  EXPECT_FALSE(memory.IsEnabled());
}

TEST_F(StageHelpers, AShakeLeavesItsCameraToOthersOnceItIsOver) {
  Object& camera = Object::Make("camera");
  camera.position = {1, 2};
  auto& shake = box.Add<CameraShake>([&](CameraShake& made) { made.camTransform = camera; });
  shake.Shake(0.5f);
  Frames(0.2f);
  EXPECT_NE(camera.position, Vec3(1, 2));
  shake.Shake(0.5f);  // in the middle of the first
  Frames(0.7f);
  EXPECT_EQ(camera.position, Vec3(1, 2));
  camera.position = {5, 5};
  Frames(0.3f);
  EXPECT_EQ(camera.position, Vec3(5, 5));
}

TEST_F(StageHelpers, AFilmFillsTheViewThoughItsStageMoves) {
  const Camera& camera = Object::Make("camera").Add<Camera>();
  auto& film = Object::Make("film", &box).Add<VideoPlayer>();
  box.Add<AutoSetMainCamera>(
      [&](auto& made) { SetField(made.Class(), &made, "videoPlayer", Ref<Entity>(film)); });
  for (Vec2 place : {Vec2(0, 0), Vec2(3, -1)}) {
    box.position = place;
    box.scale = {1 + place.x, 1 + place.x};
    Frames(0.1f);
    const Rect area = film.Owner().Get<Tinted>()->Area();
    const Vec2 corner = film.Owner().WorldPlacement()({area.x, area.y}),
               wanted = camera.ScreenToWorld({0, 0}).Flat();
    EXPECT_NEAR(corner.x, wanted.x, 1e-3);
    EXPECT_NEAR(corner.y, wanted.y, 1e-3);
  }
  MapData& stage = box.Add<MapData>([&](MapData& made) { made.videoPlayer = film; });
  stage.MoveVideoPlayerOutOfSight();
  Frames(0.1f);
  EXPECT_EQ(film.Owner().position, MapData::outOfSight);
}

TEST_F(StageHelpers, ThingsComeInAndGoAsTheyCame) {
  struct {
    ShowAnimationType type;
    std::function<float()> value;
    float hidden;
  } cases[] = {
      {ShowAnimationType::ZOOM_IN, [&] { return box.scale.x; }, 10},
      {ShowAnimationType::ZOOM_OUT, [&] { return box.scale.x; }, 0},
      {ShowAnimationType::MOVE_FROM_TOP, [&] { return box.position.y; }, 3002},
      {ShowAnimationType::MOVE_FROM_LEFT, [&] { return box.position.x; }, -2998},
  };
  box.scale = box.position.Flat() + Vec2(2, 2);
  box.position = {2, 2};
  for (auto& each : cases) {
    auto& show = box.Add<ShowAnimation>([&](ShowAnimation& made) {
      SetField(ClassInfo::Of(typeid(made)), &made, "showAnimType", double(int(each.type)));
    });
    EXPECT_EQ(each.value(), each.hidden);
    Frames(0.7f);
    EXPECT_FLOAT_EQ(each.value(), 2);
    show.HideAnimation();
    Frames(0.7f);
    EXPECT_EQ(each.value(), each.hidden);
    show.PlayEntrance();
    Frames(0.7f);
    box.RemoveNow(show);
    box.scale = {2, 2};
    box.position = {2, 2};
  }
}

TEST_F(StageHelpers, TurnsAndTellsEachTime) {
  Object& gate = Object::Make("gate", &box);
  box.rotation = 30;
  auto& animation = gate.Add<SceneObjectAnimation>();
  animation.SetLogicTrigger(gong);
  animation.RotateObject("0,0,500:1:1");
  animation.RotateObject("0,0,90:0.5:1");  // takes its place
  Frames(1.2f);
  EXPECT_FLOAT_EQ(gate.rotation, 60) << "90 degrees in the world";
  EXPECT_EQ(gong.rung, 1);
  animation.RotateObjectByValue("0,0,10:0.2:2");
  Frames(1);
  EXPECT_EQ(gong.rung, 3);
}

TEST_F(StageHelpers, SomeOfManyTriggersAreFiredOnce) {
  auto& moment = box.Add<TimeMusicTrigger>();
  moment.timeTrigger = 12;
  moment.listTrigger = {gong, nullptr, gong, gong};
  moment.numTriggerRandom = 9;
  moment.CheckAndTrigger(12);
  EXPECT_EQ(gong.rung, 0);
  moment.CheckAndTrigger(12.1f);
  moment.CheckAndTrigger(13);
  EXPECT_EQ(gong.rung, 3);
  moment.DebugCheckAndTrigger(5);
  moment.SkipAll(13);
  moment.CheckAndTrigger(14);
  EXPECT_EQ(gong.rung, 3) << "it was passed over";
}

TEST_F(StageHelpers, TriggersKeepTheBeat) {
  auto& clock = Object::Make("clock").Add<MusicController>();
  MusicController::Running = clock;
  struct {
    int every, offset;
    std::vector<int> beats;
  } cases[] = {{1, 0, {1, 2, 3, 4, 5, 6}},
               {4, 2, {2, 6}},
               {2, 1, {1, 3, 5}},
               {0, 3, {3}},
               {-1, 0, {1, 2, 3, 4, 5, 6}}};
  for (auto& each : cases) {
    auto& trigger = Object::Make("trigger").Add<BeatTrigger>();
    trigger.numBeat = each.every;
    trigger.numBeatOffset = each.offset;
    trigger.OnBeatTrigger = {gong};
    std::vector<int> beats;
    for (clock.currentBeat = 0; clock.currentBeat <= 6; ++clock.currentBeat)
      for (int frame = 0; frame < 2; ++frame) {
        const int before = gong.rung;
        trigger.CheckAndTrigger();
        if (gong.rung > before) beats.push_back(clock.currentBeat);
      }
    EXPECT_EQ(beats, each.beats) << each.every << ", " << each.offset;
  }
}

TEST_F(StageHelpers, OpensTheCharactersOfTheBeginning) {
  GameConfig.UNLOCK_CHARACTER_ID_DEFAULT = "pip,nobody,miri";
  auto& config = box.Add<CharacterConfig>();
  for (const char* id : {"pip", "miri", "hush"}) config.characterData.emplace_back().characterID = id;
  config.characterData[0].songIds = {"tilt", "overwound"};
  config.characterData[0].commonInstOffsets = {60};
  config.characterData[0].instOffsets.emplace_back().songId = "tilt";
  auto& list = box.Add<ListCharacterController>();
  list.characterConfig = config;
  list.itemPrefab = Object::Make("item");
  list.container = Object::Make("list");
  list.LoadListCharacter();
  list.LoadListCharacter();
  EXPECT_EQ(list.container->Children().size(), 3u);
  EXPECT_TRUE(PlayerData::IsCharacterUnlockedById("miri"));
  EXPECT_FALSE(PlayerData::IsCharacterUnlockedById("hush"));
  EXPECT_EQ(Kept<int>("unlock_song_CharacterTest_pip_tilt"), 1);
  EXPECT_EQ(Kept<int>("unlock_song_CharacterTest_pip_overwound"), 0);
  EXPECT_TRUE(config.characterData[0].GetInstOffsets("tilt").empty());
  EXPECT_EQ(config.characterData[0].GetInstOffsets("overwound").size(), 1u);
}
