/*
 * Checks how a stage picks the singers for a note, and how it swaps or replaces them. The fixture
 * puts characters below the map's object, either bare ones or ones with a figure. Tests assign
 * them to the map's roles and then compare names, places, scales and directions. A note's tag, its
 * section flags and whether it is a main note decide who is returned.
 */
#include "stage/map_data.h"

#include <gmock/gmock.h>

#include "core/values/game_config.h"
#include "engine/objects/world.h"
#include "stage/music_controller.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

class MapDataTest : public testing::Test {
 protected:
  Character& Singer(const std::string& name, const std::string& tag = "") {
    auto& singer = Object::Make(name, &map.Owner()).Add<Character>();
    singer.tag = tag;
    return singer;
  }
  // One that is drawn as a figure, which sings for a tenth of a second.
  Character& Dancer(const std::string& name) {
    auto rig = std::make_shared<Rig>();
    rig->poses.resize(1);
    for (auto* clip : {"Idle", "Sing0"}) {
      // The reference is good only until the next emplace_back, so each clip is filled completely
      // within its own turn. Both need nothing more than the single pose 0.
      Rig::Clip& made = rig->clips.emplace_back();
      made.name = clip;
      made.length = 0.1f;
      made.speedBy = "Pace";
      made.keys = {{0, 0, Ease::linear}};
      made.rig = rig.get();
      // Singing leads back to "Idle" after 0.1 seconds, which is how a test can tell that a singer
      // has finished.
      if (made.name == "Sing0") made.next = "Idle";
    }
    auto& object = Object::Make(name, &map.Owner());
    object.Add<Figure>().rig = rig;
    auto& animator = object.Add<Animator>();
    // The function runs before the new component wakes up, so the character already has its
    // animator then.
    return object.Add<Character>([&](Character& it) { it.animator = animator; });
  }
  void Frames(float seconds) {
    // Frames of a hundredth of a second; 0.05 makes 5. Rounding keeps a float just below a whole
    // number from losing a frame.
    for (int i = 0; i < std::lround(seconds * 100); ++i) world.Frame(0.01f);
  }
  static std::vector<std::string> Names(const Characters& singers) {
    std::vector<std::string> names;
    for (auto& singer : singers) names.push_back(singer->Owner().name);
    return names;
  }

  World world;
  MapData& map = Object::Make("stage").Add<MapData>();
};

}  // namespace

TEST_F(MapDataTest, AsksThoseToSingWhoCarryTheNotesTag) {
  Character &pip = Singer("pip"), &echo = Singer("echo", "echo"), &gull = Singer("gull");
  // A singer can answer to several tags: gull is found by its list, echo by its single tag.
  gull.tags = {"shout", "echo"};
  map.myPlayer = pip;
  map.myPlayers = {pip, echo, gull};
  EXPECT_THAT(Names(map.GetMyPlayer("")), ElementsAre("pip"));
  EXPECT_THAT(Names(map.GetMyPlayer("echo")), ElementsAre("echo", "gull"));
  // A tag that nobody carries falls back to the main singer, while an inactive singer is left out
  // below.
  EXPECT_THAT(Names(map.GetMyPlayer("unknown")), ElementsAre("pip"));
  echo.Owner().SetActive(false);
  EXPECT_THAT(Names(map.GetMyPlayer("echo")), ElementsAre("gull"));
  EXPECT_THAT(Names(map.GetOpPlayer("echo")), ElementsAre()) << "nobody stands there";
}

TEST_F(MapDataTest, SaysHowWideItIsSeen) {
  EXPECT_EQ(map.CameraWidth(), GameConfig.CAMERA_DEFAULT_WIDTH);
  // Until the stage sets a width of its own, the default of the game's configuration counts.
  map.cameraWidth = 4;
  EXPECT_EQ(map.CameraWidth(), 4);
}

TEST_F(MapDataTest, KnowsWhoSangLastOfEachRole) {
  Character &pip = Singer("pip"), &echo = Singer("echo", "echo"), &tock = Singer("tock"),
            &miri = Singer("miri");
  map.myPlayer = pip;
  map.myPlayers = {pip, echo};
  map.opPlayer = tock;
  map.girlFriendPlayer = miri;

  // The note asks for the girlfriend's section, but that has no effect until the map sets
  // isUseGfSection. Until then mustHitSection and the tag lead to echo.
  BoxBaseData note{.mustHitSection = true, .gfSection = true, .note_tag = "echo"};
  EXPECT_THAT(Names(map.GetPlayers(note)), ElementsAre("echo"));
  EXPECT_EQ(map.CurrentMyPlayer()->Owner().name, "echo");
  // Nobody of the other side has sung yet, so its main singer is the answer.
  EXPECT_EQ(map.CurrentOpPlayer()->Owner().name, "tock");
  map.isUseGfSection = true;
  EXPECT_THAT(Names(map.GetPlayers(note)), ElementsAre("miri"));
  note.gfSection = note.mustHitSection = false;
  EXPECT_THAT(Names(map.GetPlayers(note)), ElementsAre("tock"));
}

TEST_F(MapDataTest, SwapsPlacesAndFacesSingersTheOtherWay) {
  Character &pip = Singer("pip"), &tock = Singer("tock");
  pip.isBoyfriendPrefab = true;
  pip.characterSelectionScale = 0.5f;
  pip.Owner().position = {2, 0};
  pip.Owner().scale = {0.5f, 0.5f};
  tock.Owner().position = {-2, 0};
  map.myPlayer = pip;
  map.opPlayer = tock;

  // Places are exchanged and both singers turn round, which shows in the sign of x. The size comes
  // from characterSelectionScale: 0.5 for pip, and 1 for tock, which keeps the default.
  MapData::SwapCharacter(pip, tock, true);
  EXPECT_EQ(pip.Owner().position, Vec3(-2, 0));
  EXPECT_EQ(pip.Owner().scale, Vec2(-0.5f, 0.5f)) << "as large as its kind is, and looking to the right";
  EXPECT_EQ(tock.Owner().scale, Vec2(-1, 1));

  // Without arguments it is the roles of the map that change hands: the former opponent is now the
  // player's singer.
  map.SwapCharacter();
  EXPECT_EQ(map.myPlayer, Ref<Character>(tock));
  EXPECT_EQ(pip.MirrorDirection(0), 0) << "set for the side that it stood on";
}

TEST_F(MapDataTest, AShadowSingsWhatComesTogetherWithAnotherNote) {
  map.myPlayer = Dancer("pip");
  map.myPlayer->Owner().position = {2, 1};
  // A note that is not the main one goes to a "_Sub" double of the singer, made at the singer's
  // place and drawn before it.
  BoxBaseData note{.mustHitSection = true, .isMainNote = false};
  auto singers = map.GetPlayers(note);
  ASSERT_THAT(Names(singers), ElementsAre("pip_Sub"));
  EXPECT_EQ(Names(map.GetPlayers(note)), Names(singers)) << "one for each singer";
  Character& shadow = *singers[0];
  EXPECT_EQ(shadow.Owner().position, Vec3(2, 1));
  EXPECT_LT(shadow.Owner().SiblingIndex(), map.myPlayer->Owner().SiblingIndex()) << "it stands behind";

  // The clip lasts 0.1 seconds. After 0.05 the shadow still sings and is visible; after 0.15 it is
  // back in "Idle" and has faded to 0.
  shadow.SetAlpha(1);
  shadow.Sing(0);
  Frames(0.05f);
  EXPECT_EQ(shadow.GetAlpha(), 1);
  Frames(0.1f);
  EXPECT_EQ(shadow.GetAlpha(), 0) << "it is gone when it has sung";

  // Without a shadow the singer has to take the second note as well.
  map.myPlayer->hasShadow = false;
  EXPECT_THAT(Names(map.GetPlayers(note)), ElementsAre("pip"));
}

TEST_F(MapDataTest, AnotherSingerTakesThePartOfOne) {
  for (bool isFigure : {true, false}) {
    Character &pip = Dancer("pip"), &echo = isFigure ? Dancer("echo") : Singer("echo");
    pip.tag = "lead";
    pip.isBoyfriendPrefab = true;
    pip.characterSelectionScale = 0.5f;
    pip.Owner().scale = {0.5f, 0.5f};
    pip.Owner().position = {2, 1};
    echo.characterSelectionScale = 0.4f;
    echo.animComboName = "Ahoy";
    // Held here because the other singer is destroyed by the change, and its rig is compared
    // afterwards.
    auto looks = isFigure ? echo.Owner().Get<Figure>()->rig : nullptr;
    map.myPlayer = pip;
    map.myPlayers = {pip};

    map.ChangeCharacterInfo(pip, echo, CharacterRole::Boyfriend);
    // The list must name the same singer as myPlayer, also when the change put another object in
    // pip's place.
    ASSERT_EQ(map.myPlayers, Characters{map.myPlayer});
    Character& now = *map.myPlayer;
    EXPECT_EQ(&now == &pip, isFigure) << "only a figure can lend its looks";
    EXPECT_EQ(now.Owner().name, "pip");
    EXPECT_EQ(now.Owner().position, Vec3(2, 1));
    // The size is that of echo, 0.4. pip is a boyfriend prefab and echo is not, so x changes its
    // sign to keep the singer looking the same way, and direction 0 becomes 3.
    EXPECT_EQ(now.Owner().scale, Vec2(-0.4f, 0.4f)) << "as large as its kind, and looking to the same side";
    EXPECT_EQ(now.MirrorDirection(0), 3);
    EXPECT_EQ(now.animComboName, "Ahoy");
    EXPECT_EQ(now.tag, "lead");
    if (isFigure) EXPECT_EQ(now.Owner().Get<Figure>()->rig, looks);
    EXPECT_EQ(map.Owner().AllInChildren<Character>().size(), 1u) << "the other one is gone";
    now.Owner().DestroyNow();
  }
}

TEST_F(MapDataTest, AChartCallsAnotherSingerForTheSideThatItMeans) {
  Character &tock = Singer("tock"), &hush = Singer("hush"), &pip = Singer("pip");
  map.myPlayer = pip;
  map.opPlayer = tock;
  int changes = 0;
  map.singersChanged.Add(map, [&] { ++changes; });
  // Without a MusicController the call changes nothing and reports nothing.
  map.ChangeOpPlayerInMap(hush.Owner());
  EXPECT_EQ(map.CurrentOpPlayer(), Ref<Character>(tock)) << "no song is being played";

  Object::Make("clock").Add<MusicController>();
  map.ChangeOpPlayerInMap(hush.Owner());
  // An object without a Character is passed over, so hush stays.
  map.ChangeOpPlayerInMap(Object::Make("lamp"));
  EXPECT_EQ(map.CurrentOpPlayer(), Ref<Character>(hush));
  map.SwapCharacter();
  // After the swap the chart's opponent stands on the player's side, so the same call now replaces
  // myPlayer. Only hush and tock count as changes, which makes 2.
  map.ChangeOpPlayerInMap(tock.Owner());
  EXPECT_EQ(map.CurrentMyPlayer(), Ref<Character>(tock));
  EXPECT_EQ(changes, 2);
}

TEST_F(MapDataTest, ForgetsWhatAnotherStageHasMadeOfTheNotesThatTheyShare) {
  auto& shared = Object::Make("mapping").Add<NoteMappingData>();
  shared.listRuntime.resize(1);
  // No frame passes before the check: the entry left in the shared mapping has to go while the
  // component is being added.
  Object::Make("next stage").Add<MapData>([&](MapData& it) { it.noteMappingData = shared; });
  EXPECT_TRUE(shared.listRuntime.empty()) << "before the chart is read, which is in the same frame";
}
