#include "stage/map_data.h"

#include <gmock/gmock.h>

#include "engine/objects/world.h"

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
  gull.tags = {"shout", "echo"};
  map.myPlayer = pip;
  map.myPlayers = {pip, echo, gull};
  EXPECT_THAT(Names(map.GetMyPlayer("")), ElementsAre("pip"));
  EXPECT_THAT(Names(map.GetMyPlayer("echo")), ElementsAre("echo", "gull"));
  EXPECT_THAT(Names(map.GetMyPlayer("unknown")), ElementsAre("pip"));
  echo.Owner().SetActive(false);
  EXPECT_THAT(Names(map.GetMyPlayer("echo")), ElementsAre("gull"));
  EXPECT_THAT(Names(map.GetOpPlayer("echo")), ElementsAre()) << "nobody stands there";
}

TEST_F(MapDataTest, KnowsWhoSangLastOfEachRole) {
  Character &pip = Singer("pip"), &echo = Singer("echo", "echo"), &tock = Singer("tock"),
            &miri = Singer("miri");
  map.myPlayer = pip;
  map.myPlayers = {pip, echo};
  map.opPlayer = tock;
  map.girlFriendPlayer = miri;

  BoxBaseData note{.mustHitSection = true, .gfSection = true, .note_tag = "echo"};
  EXPECT_THAT(Names(map.GetPlayers(note)), ElementsAre("echo"));
  EXPECT_EQ(map.CurrentMyPlayer()->Owner().name, "echo");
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

  MapData::SwapCharacter(pip, tock, true);
  EXPECT_EQ(pip.Owner().position, Vec3(-2, 0));
  EXPECT_EQ(pip.Owner().scale, Vec2(-0.5f, 0.5f)) << "as large as its kind is, and looking to the right";
  EXPECT_EQ(tock.Owner().scale, Vec2(-1, 1));

  map.SwapCharacter();
  EXPECT_EQ(map.myPlayer, Ref<Character>(tock));
  EXPECT_EQ(pip.MirrorDirection(0), 0) << "set for the side that it stood on";
}
