// The story from its first song to its last, without a screen.
#include "core/modes.h"
#include "some_songs.h"

using namespace quorvel;

static const std::vector<WeekOfSongs> town = {
    {"shop", {"tutorial"}}, {"quay", {"salt", "rope", "fog"}}, {"hill", {"dusk", "clock"}}};

class Story : public SomeSongs {
 protected:
  SongPtr Win(LevelController& level, int score) {
    level.scores.AddScore(level.MakePlay(), score, false);
    if (const auto week = level.WinSong()) coins += week->coins;
    return level.NextSong();
  }

  int coins = 0;  // for all weeks

  static std::string OpenWeeks(LevelController& level) {
    std::string open;
    for (auto& week : level.weeks.weeksInfo)
      if (level.weeks.IsWeekUnlocked(GameMode::StoryMode, week.week)) open += week.weekId + " ";
    return open;
  }
};

TEST_F(Story, LeadsANewPlayerThroughAllWeeksAndRemembersHowFar) {
  GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR = 10;
  GameConfig.REWARD_COIN_BOOST_RATIO = 1.5f;
  {
    auto& level = Start(Catalogue(town));
    EXPECT_EQ(OpenWeeks(level), "shop ");
    level.StartGame(GameMode::StoryMode, "", false);
    EXPECT_EQ(IdOf(level.GetCurrentSong()), "tutorial");
    EXPECT_EQ(level.GetSceneGameName(), "Game");

    EXPECT_EQ(IdOf(Win(level, 100)), "salt");
    EXPECT_EQ(OpenWeeks(level), "shop quay ");
    EXPECT_EQ(coins, 15);

    level.scores.AddScore(level.MakePlay(), 30, false);  // lost, and tried again
    EXPECT_EQ(IdOf(level.ReplaySong(level.MakePlay())), "salt");
    EXPECT_EQ(level.scores.currentScore, 100);
    EXPECT_EQ(IdOf(Win(level, 500)), "rope");
    EXPECT_EQ(level.scores.weekScore, 500);
  }
  {
    auto& level = Start(Catalogue(town));
    EXPECT_EQ(OpenWeeks(level), "shop quay ");
    level.ChooseWeek(level.weeks.GetMaxWeekUnlocked(GameMode::StoryMode));
    level.StartGame(GameMode::StoryMode, "", false);
    EXPECT_EQ(IdOf(level.GetCurrentSong()), "salt");
    Win(level, 400);
    Win(level, 300);
    EXPECT_EQ(IdOf(Win(level, 200)), "dusk");
    EXPECT_EQ(coins, 60);
    EXPECT_EQ(PlayerData::GetHighScore(GameMode::StoryMode, "week-quay"), 900);

    Win(level, 1);
    EXPECT_TRUE(level.weeks.IsClearWeek());
    EXPECT_FALSE(level.weeks.GetNextWeek(level.currentWeek()));
    const int paid = coins;
    EXPECT_EQ(Win(level, 1), nullptr) << "nothing follows";
    EXPECT_GT(coins, paid);
    EXPECT_FALSE(level.WinSong()) << "a week is paid once";
    EXPECT_EQ(OpenWeeks(level), "shop quay hill ");

    level.StartGame(GameMode::FreePlay, "salt", false);
    EXPECT_EQ(level.scores.GetHighScore(0, "salt"), 500);  // of both evenings
  }
}

TEST_F(Story, KeepsWhatAWonSongOpensBeforeThePlayerGoesOn) {
  GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = 1;
  auto& level = Start(Catalogue(town));
  level.ChooseWeek(1);
  level.StartGame(GameMode::StoryMode, "rope", false);
  EXPECT_FALSE(level.WinSong());
  EXPECT_TRUE(PlayerData::IsSongUnlockedForSong(GameMode::FreePlay, {"fog", SongUnlockType::BY_COIN}));

  level.NextSong();
  level.scores.AddScore(level.MakePlay(), 70, false);
  auto won = level.WinSong();
  ASSERT_TRUE(won);
  EXPECT_EQ(won->score, 70);
  EXPECT_EQ(won->opened, 2);
  EXPECT_EQ(OpenWeeks(level), "shop hill ");
  EXPECT_TRUE(level.weeks.IsWeekCompleted(GameMode::StoryMode, 1));
  EXPECT_TRUE(PlayerData::IsSongUnlockedForSong(GameMode::FreePlay, {"dusk", SongUnlockType::BY_COIN}));
}

TEST_F(Story, EndsAWeekOnTrialWithoutOpeningAnother) {
  auto& level = Start(Catalogue(town));
  level.ChooseWeek(1);
  level.StartGame(GameMode::StoryMode, "rope", true);
  EXPECT_EQ(IdOf(level.NextSong()), "fog");
  EXPECT_GT(level.WinSong()->coins, 0);
  EXPECT_EQ(level.NextSong(), nullptr);
  EXPECT_EQ(OpenWeeks(level), "shop ");
  EXPECT_FALSE(level.weeks.IsWeekCompleted(GameMode::StoryMode, 1));
}

TEST_F(Story, PlaysAnEventWeekByWeek) {
  auto& level = Start(Catalogue(town));
  auto event = std::make_shared<EventDataMaster>();
  event->eventId = "regatta";
  for (auto id : {"hill", "quay"}) event->eventWeeksData.emplace_back().weekId = id;
  level.eventService.currentRegularEvent = event;

  level.EnterEventMode();
  EXPECT_THAT(Ids(level.listSong()), testing::ElementsAre("dusk", "clock", "salt", "rope", "fog"));
  EXPECT_EQ(level.songs.GetWeekSong("quay").front()->week, 1);
  EXPECT_EQ(level.songs.allSongs[1]->week, 1);
  EXPECT_EQ(level.songs.allSongs[4]->week, 2);  // the catalogue keeps its own numbers

  level.StartGame(GameMode::EventMode, "", false);
  EXPECT_EQ(IdOf(Win(level, 10)), "clock");
  EXPECT_EQ(level.weeks.GetCurrentWeekUnlock(), 0);
  level.scores.AddScore(level.MakePlay(), 10, false);
  level.WinSong();
  EXPECT_EQ(level.weeks.GetCurrentWeekUnlock(), 1) << "whoever closes the game now has won the week";
  EXPECT_EQ(level.NextSong(), nullptr);
  EXPECT_EQ(level.currentWeek(), 1);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::EventMode, "regattaweek-hill"), 20);

  auto& again = Start(level.songData);
  again.eventService.currentRegularEvent = event;
  again.EnterEventMode("regatta");
  EXPECT_EQ(again.currentWeek(), 1);
  again.QuitEventMode();
  EXPECT_EQ(IdOf(again.GetCurrentSong()), "tutorial");
}
