// What people write below assets/, with and without a slip.
#include <gmock/gmock.h>

#include "catalogue/catalogue_file.h"
#include "catalogue/level_controller.h"
#include "core/data/data_check.h"
#include "engine/assets/bundle_file.h"
#include "engine/objects/template.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// Lays changed copies of the game's files into the test's folder, then lets the checker and the
// game read them.
class Data : public ScreenTest {
 protected:
  Data() { AddRoots(); }

  // Starts the assets afresh, so that nothing read earlier hides a changed file. The test's folder
  // is added ahead of the game's own, and a copy there is taken in place of the original.
  void AddRoots() {
    Assets::Reset();
    Assets::AddRoot(home);
    // These paths are relative, so the tests have to run from the folder that holds assets.
    for (const char* folder : {"assets", "build/content"}) Assets::AddRoot(folder);
  }
  // The game's own file with one thing written otherwise.
  void Write(const std::string& file, const std::string& from, const std::string& to) {
    std::string text = ReadFile("assets/" + file).value();
    // The first place where from occurs is changed. If it does not occur at all, find gives npos
    // and replace throws, so a case that no longer fits its file cannot pass unnoticed. An empty
    // from and to leave a plain copy.
    text.replace(text.find(from), from.size(), to);
    WriteFile(home / file, text);
    // Templates are kept apart from the assets, under their path without the ending:
    // "ui/badge.json" is forgotten as "ui/badge".
    Templates::Forget(file.substr(0, file.rfind('.')));
    AddRoots();
  }
};

}  // namespace

TEST_F(Data, OfTheGameIsSound) { EXPECT_EQ(CheckData("assets"), std::vector<std::string>()); }

// Two events take it for their songs.
TEST_F(Data, TellsTheCauseAndNotWhatFollows) {
  // An unchanged copy, there to be checked along with the item. Its events need lamp oil, yet the
  // slip in the item is all that may be told.
  Write("songs/season.json", "", "");
  Write("items/lamp-oil.json", "maxNum", "maxnum");
  EXPECT_THAT(CheckData(home), testing::ElementsAre(testing::StartsWith("items/lamp-oil.json:1: maxnum: ")));
  // Without this the item's fault would turn up again in the second check.
  std::filesystem::remove(home / "items/lamp-oil.json");
  // Losing its first comma at a line's end damages the badge. The star extends it and is whole
  // itself, so it must not be named.
  Write("ui/badge.json", ",\n", "\n");
  WriteFile(home / "ui/star.json", R"({"extends": "ui/badge"})");
  EXPECT_THAT(CheckData(home), testing::ElementsAre(testing::StartsWith("ui/badge.json:")));
}

TEST_F(Data, OfAScoreIsToldInItsOwnLine) {
  // The event's name carries the place in the score that it came from, and the fault is told there
  // instead of in the packed map. The score below has just three lines, so 57 can come from
  // nowhere but that name.
  WriteFile(home / "maps/slip", BundleFile::Pack("slip", {{"maps/slip.json", R"({
    "components": [{"type": "DataEventHandler", "listNoteEvents": [{"name": "songs/91-slip.song:57",
      "onTrigger": [{"on": "/Tool", "do": "AnimationTool.SetCameraZom", "with": "1.2:0.5"}]}]}],
    "children": [{"name": "Tool", "components": [{"type": "AnimationTool"}]}]})"}}));
  WriteFile(home / "songs/91-slip.song", "song Slip\nmod  Dimpsy\nat 1 lyric Out of order  // again\n");
  EXPECT_THAT(
      CheckData(home),
      testing::ElementsAre(
          "songs/91-slip.song:57: AnimationTool has no operation SetCameraZom; did you mean SetCameraZoom?",
          "songs/91-slip.song:2: no text names the mod Dimpsy; did you mean Dimpsey?",
          "songs/91-slip.song:3: there is no text Out of order; did you mean OUT OF ORDER?"));
}

TEST_F(Data, NamesASlipAndPlaysOnWithoutThatEntry) {
  const std::string shop = "shop/ShopData.json", gacha = "gacha/GachaMasterCollection.json",
                    gifts = "gifts/LoginBonusCollection.json", road = "achievements/ChallengeRoadMap.json",
                    proud = "achievements/AchievementCollection.json";
  // Each case changes one text in one file, gives a part of the message expected and names a
  // screen to open with the slip in place. Messages count list entries from 0: where day 3 of the
  // gifts becomes 4, the fault is at days[2], the third entry, which ought to be day 3.
  struct {
    std::string file, from, to, fault, screen;
  } cases[] = {
      {"ui/song-row.json", "tile.violet", "tile.vioelt", "did you mean tile.violet?", "shop"},
      {shop, R"("price": "1")", R"("price": "one")", R"(price: "one" is no whole number)", "shop"},
      {shop, R"("price": "1")", R"("price": "-3")", "price: -3 is less than nothing", "shop"},
      {shop, R"("productId": "purse")", R"("productId": "handful")", "handful is there already, in line 14",
       "shop"},
      {shop, R"("price": "3")", R"("price": "3", "price": "4")", R"("price" is written twice)", "shop"},
      {shop, R"("amount": 640, )", "", "it needs an amount", "shop"},
      {gifts, R"("day": 3)", R"("day": 4)",
       "LoginBonusCollection.json:6: listLoginBonusMasters[0].days[2]: day 3", "login-bonus"},
      {shop, "A full purse", "A full prse", "did you mean A full purse?", "shop"},
      {"songs/season.json", "01/01/2026", "31/01/2026", "startTime: it is no time", "shop"},
      {"CustomPause/Prefabs/neon.json", R"("Replay")", R"("Reply")", "did you mean Replay?", "shop"},
      {"texts/shop.json", R"("de": )", R"("ed": )", "nobody speaks ed; did you mean de?", "shop"},
      {gacha, R"("weight": 12)", R"("weight": -12)", "no chance is less than none", "gacha"},
      {shop, R"("dailyFreeGemPacks": [)", R"("dailyFreeGemPacks": )", "damaged JSON", "shop"},
      {gacha, "@items/lantern-ticket", "@items/lantren-ticket", "did you mean items/lantern-ticket?",
       "gacha"},
      {gacha, R"("listGachaMaster")", R"("listGachaMsater")", "did you mean listGachaMaster?", "gacha"},
      {gifts, "GET_COIN", "GET_COINS", "no value GET_COINS; did you mean GET_COIN?", "login-bonus"},
      {gifts, R"("lantern-ticket")", R"("lantern-tiket")", "there is no lantern-tiket", "login-bonus"},
      {gifts, "@ui/icons/coin", "@ui/icons/coyn", "there is no picture ui/icons/coyn", "login-bonus"},
      {proud, R"("filters")", R"("fliters")", "did you mean filters?", "achievements"},
      {road, "MissFilter", "MissFliter", "did you mean MissFilter?", "challenges"},
      {road, R"("start")", R"("strat")", "did you mean start?", "challenges"},
      {"characters/pip.json", "healthBarColor", "healthBarColour", "did you mean healthBarColor?", "singers"},
      {"characters/volta.json", "Audio/voices/volta", "Audio/voices/vlota", "no voice Audio/voices/vlota",
       "singers"},
      {"characters/collections/boyfriends.json", R"("price": )", R"("price": -)", "is less than nothing",
       "singers"},
      {"fonts/body.json", ",\n", "\n", "a comma is missing", "shop"},
      {"items/pier-token.json", R"("pier-token")", R"("piertoken")", "id: its file is called pier-token",
       "gacha"},
      {"screens/settings.json", R"("latency")", R"("latenzy")", "did you mean latency?", "settings"},
      {"scenes/GameLandscape.json", R"("name": "Their Board",)", R"("name": "Their Board", "rotation": 90,)",
       "a board needs lanes that lead up or down", "songs"},
  };
  LevelController& level = world.Kept().Add<LevelController>();
  for (auto& slip : cases) {
    // The copy holds the whole file with its one slip, so the line in a message is that of the
    // game's own file.
    Write(slip.file, slip.from, slip.to);
    const auto faults = CheckData(home);
    // The checks below read the first fault, so an empty list has to end the test here.
    ASSERT_FALSE(faults.empty()) << slip.to;
    // The first fault must name the file with the slip, even if others suffer from it.
    EXPECT_TRUE(faults[0].starts_with(slip.file + ":")) << faults[0];
    EXPECT_NE(faults[0].find(slip.fault), std::string::npos) << faults[0];

    // The game reads everything anew after the check, as it would at a start.
    AddRoots();
    // The catalogue is built again for each case, because the slip may be in what it is made from.
    level.PrepareListSong(LoadCatalogue("SongData"));
    Scenes::Load("ModeSelect5");
    Play(0.3f);
    Screens::Open(slip.screen);
    Play(0.5f);
    // A screen that still reached for the dropped entry would leave these words in the log.
    EXPECT_FALSE(log.Has("none reference")) << slip.screen << " asks for what is left out";
    // The next case must meet its own slip alone, with the game's own file back in this one's
    // place.
    std::filesystem::remove(home / slip.file);
  }
}
