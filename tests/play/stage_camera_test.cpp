#include "play/stage_camera.h"

#include "core/values/setting_controller.h"
#include "play/play_flow.h"
#include "song_by_hand.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/scenery.h"
#include "stage/shakes.h"

using namespace quorvel;

// A stage with a player on the right and an opponent on the left, at 120 beats a minute.
class StageCameraTest : public SongByHand {
 protected:
  StageCameraTest() {
    game.SetOn(false);  // only the camera is asked
    game.mapData = Object::Make("stage", game.background.Get()).Add<MapData>();
    game.mapData->myPlayer = player;
    game.mapData->opPlayer = opponent;
    game.musicController->ChangeBPM(120);
    camera.Fit(6);
  }
  Character& Singer(float x) {
    auto& object = Object::Make("singer", game.background.Get());
    object.position.x = x;
    return object.Add<Character>();
  }
  float Size() const { return game.mapCamera->size; }

  StageCamera& camera = game.camera;
  Ref<Object> background = game.background = Object::Make("background");
  Character &player = Singer(2), &opponent = Singer(-2);
};

TEST_F(StageCameraTest, TheViewTurnsToWhoeverSingsAndBack) {
  game.FocusCharacter(player);
  Frames(0.6);
  EXPECT_LT(game.background->position.x, -0.5f) << "the player stands on the right";
  const float seen = game.background->position.x;
  game.FocusCharacter(opponent);
  Frames(0.6);
  EXPECT_GT(game.background->position.x, 0.5f);
  game.FocusCharacter(player);
  Frames(0.6);
  EXPECT_NEAR(game.background->position.x, seen, 1e-4f) << "turning to and fro leads nowhere else";
  camera.LockFocusCharacter();
  game.FocusCharacter(opponent);
  Frames(0.6);
  EXPECT_NEAR(game.background->position.x, 0, 1e-4f);
}

TEST_F(StageCameraTest, AZoomLastsWhateverComesAfterIt) {
  camera.StartBackgroundZoom();
  Frames(0.2);
  EXPECT_GT(Size(), 6.05f) << "a breath";
  camera.SetCameraZoom(2, 0.2f, Ease::linear);
  Frames(1);
  EXPECT_NEAR(Size(), 3, 1e-4f) << "the breath did not undo it";
  camera.AddCameraZoom(0.5f, 0, 0.2f);
  EXPECT_NEAR(Size(), 1.5f, 1e-4f);
  Frames(0.3);
  EXPECT_NEAR(Size(), 3, 1e-4f);
  camera.AddCameraZoom(0.5f, 0, 0.2f);
  camera.AddCameraZoom(1, 0, 0.2f);  // nothing would be seen
  Frames(0.3f);
  EXPECT_NEAR(Size(), 3, 1e-4f);
  camera.Fit(8);
  EXPECT_NEAR(Size(), 4, 1e-4f) << "on another screen, too";
}

TEST_F(StageCameraTest, WhoeverWantsNoEffectsGetsNone) {
  SettingController::IsCameraEffectEnable = false;
  SettingController::IsCameraMoveEffectEnable = false;
  const Vec3 home = game.mapCamera->Owner().position;
  camera.AddCameraZoom(0.5f, 0, 1);
  camera.SetCameraZoom(2, 0, Ease::linear);
  camera.SetMapZoom(1, 0);
  camera.ScreenShake("1,1", "1,1", true, true, true);
  camera.StartBackgroundZoom();
  camera.MoveCameraForLane(0);
  Frames(0.1);
  EXPECT_EQ(Size(), 6);
  EXPECT_EQ(game.mapData->Owner().scale.x, 1);
  EXPECT_EQ(game.mapData->Owner().position.x, 0);
  EXPECT_EQ(game.mapCamera->Owner().position.x, home.x);
}

TEST_F(StageCameraTest, WhoeverHasEnoughOfEffectsSeesTheStageAtRest) {
  Object& stage = game.mapData->Owner();
  Scenery& scenery = stage.Add<Scenery>();
  camera.SetCameraZoom(2, 0, Ease::linear);
  camera.SetMapZoom(0.5f, 0);
  scenery.Lean("4:0");
  camera.ScreenShake("1,1", "1,1", true, true, true);
  Frames(0.1f);
  SettingController::IsCameraEffectEnable = false;
  camera.ApplySetting();
  for (int twice = 0; twice < 2; ++twice, Frames(1)) {
    EXPECT_EQ(Size(), 6);
    EXPECT_EQ(stage.scale.x, 1);
    EXPECT_EQ(stage.rotation, 0);
    EXPECT_EQ(stage.position.x, 0);
    EXPECT_EQ(game.mainCamera->Owner().position.x, 0);
  }
}

TEST_F(StageCameraTest, TheStageIsAsLargeAsThePlayerWantsItWhateverZoomIsOnItsWay) {
  camera.SetMapZoom(0.5f, 1);
  Frames(0.1f);
  SettingController::SetMapZoomSetting(game.songID, 2);
  camera.UpdateMapSize();
  Frames(1);
  EXPECT_EQ(game.mapData->Owner().scale.x, 3);
}

TEST_F(StageCameraTest, ShakesEndWhereTheyBegan) {
  Object& stage = game.mapData->Owner();
  camera.ScreenShakePosition(" 0.5 , 0.3", "");
  Frames(0.1);
  EXPECT_NE(stage.position.x, 0);
  EXPECT_EQ(game.mainCamera->Owner().position.x, 0);
  camera.ScreenShakePosition("0.5,0.3", "0,1");
  Frames(0.6);
  EXPECT_NEAR(stage.position.x, 0, 1e-5f);
  auto& other = stage.Add<CameraShake>([&](CameraShake& made) { made.camTransform = stage; });
  camera.ScreenShakePosition("0.5,0.3", "");
  Frames(0.1);
  other.Shake(0.5f);
  Frames(0.8);
  EXPECT_NEAR(stage.position.x, 0, 1e-5f) << "whoever began the other one";
  for (const char* nonsense : {"", "1", "nan,1", "1,inf", "-1,1", "soon,much"}) {
    camera.ScreenShakePosition(nonsense, nonsense);
    Frames(0.1);
    EXPECT_NEAR(stage.position.x, 0, 1e-5f) << nonsense;
  }
}

TEST_F(StageCameraTest, ZoomsAndShakesLeaveEachOtherAlone) {
  Object& stage = game.mapData->Owner();
  for (bool zoomsFirst : {true, false}) {
    const float zoom = zoomsFirst ? 0.5f : 0.2f;
    if (zoomsFirst) camera.SetMapZoom(zoom, 0.2f);
    camera.ScreenShake("0.4,0.3", "", true, false, true);
    Frames(0.1);
    if (!zoomsFirst) camera.SetMapZoom(zoom, 0.2f);
    Frames(0.5);
    EXPECT_NEAR(stage.position.x, 0, 1e-5f);
    EXPECT_NEAR(stage.scale.x, 1 + zoom, 1e-5f);
  }
}

TEST_F(StageCameraTest, NothingIsLostInTheDistance) {
  for (float zoom : {1e30f, -1e30f, 1e-38f}) {
    camera.SetCameraZoom(zoom, 0, Ease::linear);
    camera.AddCameraZoom(zoom, zoom, 0.1f);
    camera.SetMapZoom(zoom, 0);
    Frames(0.2);
    camera.SetCameraZoom(1, 0.1f, Ease::linear);
    camera.SetMapZoom(0, 0.1f);
    Frames(0.2);
    EXPECT_NEAR(Size(), 6, 1e-4f) << zoom;
    EXPECT_NEAR(game.mapData->Owner().scale.x, 1, 1e-4f) << zoom;
  }
}

TEST_F(StageCameraTest, AFollowedThingMayVanish) {
  Object& kite = Object::Make("kite", game.background.Get());
  kite.position = {1, 2};
  game.flow.gameState = GameState::PLAYING;
  game.FocusObject(kite);
  for (int i = 0; i < 40; ++i) studio.world.Frame(1 / 60.f), camera.LateFrame();
  kite.position.x = 3;
  camera.LateFrame();
  EXPECT_NEAR(game.background->position.x, -3, 0.01f);
  EXPECT_NEAR(game.background->position.y, -2, 0.01f);
  kite.DestroyNow();
  camera.LateFrame();
  game.FocusCharacter(player);
  EXPECT_EQ(camera.focusedCharacter, Ref<Character>(player)) << "the view is free again";

  Object& bubble = Object::Make("bubble", game.background.Get());
  game.FocusObject(bubble);
  bubble.DestroyNow();  // before the view has come to it
  for (int i = 0; i < 40; ++i) studio.world.Frame(1 / 60.f), camera.LateFrame();
  game.FocusCharacter(opponent);
  EXPECT_EQ(camera.focusedCharacter, Ref<Character>(opponent));
}

TEST_F(StageCameraTest, SlowMotionEndsWithItsSong) {
  EXPECT_FALSE(camera.changeGameSpeed(1));
  EXPECT_TRUE(camera.changeGameSpeed(2));
  camera.StartSlowMotion();
  EXPECT_EQ(Time().scale, 1);
  camera.FinishSlowMotion();
  EXPECT_EQ(Time().scale, 2);
  camera.End();
  EXPECT_EQ(Time().scale, 1);
}

using WholeSongTest = SongByHand;

TEST_F(WholeSongTest, TheViewStaysWithWhoeverSings) {
  std::vector<ChartNote> turn;  // far longer than the view waits for somebody to sing
  for (double time = 1; time < 9; time += 0.5) turn.push_back({.time = time, .lane = 1, .isPlayers = false});
  turn.push_back({.time = 15, .lane = 0});
  Begin(turn);
  game.background = Object::Make("background");
  game.mapData->myPlayer = Object::Make("player").Add<Character>();
  game.mapData->opPlayer = Object::Make("opponent").Add<Character>();
  const auto sung = [&] { return game.GetCurrentTimePlay(); };
  for (PlayTo(Due(1.1)); sung() < Due(8.5); Frame())
    ASSERT_EQ(game.camera.focusedCharacter, game.mapData->opPlayer) << "at " << sung();
  PlayTo(Due(12));
  EXPECT_EQ(game.camera.focusedCharacter, game.mapData->myPlayer) << "in a silence it looks around";
}
