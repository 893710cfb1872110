#include "catalogue/play_state.h"

#include "core/modes.h"
#include "some_songs.h"

using namespace quorvel;

TEST(PlayState, KnowsTheSceneOfEachMode) {
  const std::pair<GameMode, const char*> scenes[] = {
      {GameMode::EventMode, "Game"},         {GameMode::StoryModeNoteUp, "GameDownToUp"},
      {GameMode::Cloud, "CloudGame"},        {GameMode::Online, "Battle"},
      {GameMode::Food, "GameFood"},          {GameMode::CharacterTestV2, "GameCharTestSimulatorV2"},
      {GameMode::Challenge, "GameChallenge"}};
  PlayState play;
  for (auto& [mode, scene] : scenes) {
    play.Choose({mode});
    EXPECT_EQ(play.GetSceneGameName(), scene);
  }
  play.gameModeChallenge = GameMode::FreePlayShottingGame;
  EXPECT_EQ(play.GetSceneGameName(), "GameChallengeShooting");
  EXPECT_FALSE(play.HasGhostTappingItem());
  EXPECT_TRUE(play.IsIgnoreHealthChangeFromTool());
}

TEST(PlayState, CountsDifficultiesRound) {
  EXPECT_EQ(PlayState::GetDifficultyByIndex(7), Difficulty::hell);
  EXPECT_EQ(PlayState::GetDifficultyByIndex(-3), Difficulty::normal);
  EXPECT_EQ(PlayState::GetDifficultyText(Difficulty::hell), "-hard");
  EXPECT_EQ(PlayState::GetDifficultyText(Difficulty::normal), "");
}

TEST(PlayState, RebuildsTheListOnlyInMenus) {
  PlayState play;
  EXPECT_FALSE(play.CanUpdateListSongInScene("Home"));
  play.needUpdateListSong = true;
  EXPECT_TRUE(play.CanUpdateListSongInScene("Home"));
  for (auto scene : {"Game", "GameDownToUp", "GameResult", "GameResult2"})
    EXPECT_FALSE(play.CanUpdateListSongInScene(scene));
}

TEST_F(SomeSongs, RiseWhereThatIsOpenAndFallElsewhere) {
  const Play play{.mode = GameMode::FreePlayNoteUp};
  auto next = std::make_shared<Song>();
  next->id = "tilt";
  EXPECT_EQ(play.Then(next).mode, GameMode::FreePlay);
  next->SetNoteUpUnlocked(GameMode::FreePlay);
  EXPECT_EQ(play.Then(next).mode, GameMode::FreePlayNoteUp);
}
