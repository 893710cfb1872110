#include "core/modes.h"

#include <gtest/gtest.h>

#include "core/difficulty.h"
#include "core/values/game_config.h"
#include "core/values/player_data.h"
#include "engine/objects/json.h"
#include "new_player.h"

using namespace quorvel;

namespace {

const NewWay echo({.mode = GameMode(18), .name = "Echo", .scene = "EchoGame"});  // 17 was given up

struct Told : Record {
  std::vector<GameMode> ways;
  FIELDS(Told, Record, ways)
};

struct NewWays : NewPlayer {};

}  // namespace

// They are parts of keys there.
TEST(Modes, KeepTheNumbersAndNamesOfPlayersFiles) {
  const char* names[] = {"FreePlay",
                         "StoryMode",
                         "EventMode",
                         "Challenge",
                         "TilesHopFreePlay",
                         "FreePlayShottingGame",
                         "CharacterTest",
                         "FreePlayNoteUp",
                         "StoryModeNoteUp",
                         "TwoVimmer",
                         "Food",
                         "CharacterTestV2",
                         "FreePlayLandscape",
                         "FreePlayNoteUpLandscape",
                         "PracticeFreePlay",
                         "Cloud",
                         "Online"};
  for (int number = 0; number < std::ssize(names); ++number) {
    EXPECT_EQ(NameOf(GameMode(number)), names[number]);
    EXPECT_EQ(Of(GameMode(number)).mode, GameMode(number)) << "has the row of another one";
  }
  EXPECT_EQ(NameOf(Difficulty::hell), "hell");
}

TEST(Modes, OneStandsBesideItsClass) {
  EXPECT_STREQ(Of(GameMode(18)).scene, "EchoGame");
  EXPECT_EQ(NameOf(GameMode(18)), "Echo");
  const auto told = FromJson<Told>(R"({"ways": ["Echo", 18, "Online"]})");
  ASSERT_TRUE(told);
  EXPECT_EQ(told->ways, (std::vector{GameMode(18), GameMode(18), GameMode::Online}));
}

TEST_F(NewWays, InheritNothingThatOlderVersionsStored) {
  for (const char* key : {"high_score_salt", "unlock_song_salt", "ads_song_salt"}) Keep(key, 5);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::FreePlay, "salt"), 5);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode(18), "salt"), 0);
  EXPECT_EQ(PlayerData::GetAdsSongWatched(GameMode(18), "salt"), 0);
  PlayerData::SetHighScore(GameMode(18), "salt", 3);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode(18), "salt"), 3);
}

TEST(Modes, OpenAfterAWeekThatCanBeTuned) {
  for (const Mode& mode : Modes())
    if (*mode.opensAfter)
      EXPECT_TRUE(GetField(GameConfig.Class(), &GameConfig, mode.opensAfter)) << mode.name;
}

TEST(ModesDeathTest, NoNumberAndNoNameIsUsedTwice) {
  EXPECT_DEATH(NewWay({.mode = GameMode(18), .name = "Other"}), "18, \"Other\", takes .*\"Echo\"");
  EXPECT_DEATH(NewWay({.mode = GameMode(19), .name = "Food"}), "19, \"Food\", takes .*\"Food\"");
}
