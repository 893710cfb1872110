#include "play/song_end.h"

#include "achievements/game_activity_center.h"
#include "ads/analytics.h"
#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/main_storage.h"
#include "economy/active_boosts.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/sequences.h"
#include "play/song_points.h"
#include "play/song_result.h"
#include "play/song_tracking.h"
#include "song_by_hand.h"
#include "stage/map_data.h"

using namespace quorvel;

class SongEndTest : public SongByHand {
 protected:
  ~SongEndTest() override { ActiveBoosts::Reset(); }

  // The song with all its notes hit, up to its last moment.
  void Sing(Difficulty difficulty = Difficulty::normal) {
    game.play.difficulty = difficulty;
    game.result.reset();
    Begin({{1, 0}, {1.2, 1}});
    PlayTo(0.5);  // the notes are on their way
    card.perfectCount = card.bestCombo = 2;
    game.scoring.passedPlayerNoteCount = 2;
  }
  static const PlayOutcome& Outcome() { return *DataTransaction::Instance().outcome; }
};

TEST_F(SongEndTest, PaysOnceForEachWin) {
  struct Case {
    Difficulty difficulty;
    int coins;
  };
  for (auto& [difficulty, coins] : {Case{Difficulty::easy, 6},
                                    {Difficulty::normal, 10},
                                    {Difficulty::hard, 20},
                                    {Difficulty::hell, 30}}) {
    Sing(difficulty);
    const int before = PlayerData::GetCoin();
    game.EndSong();
    game.EndSong();
    EXPECT_EQ(PlayerData::GetCoin() - before, coins);
    EXPECT_EQ(Outcome().coinBonus, coins);
    EXPECT_EQ(game.result, GameResultType::WIN);
  }
  Sing();
  game.play.endTimeCustom = 5;
  const int before = PlayerData::GetCoin();
  game.EndSong();
  EXPECT_EQ(PlayerData::GetCoin(), before) << "a part of a song";
  EXPECT_FALSE(Outcome().isWhole) << "nor do achievements count it";
}

// Some achievements ask for an evening.
TEST_F(SongEndTest, IsDatedByThePlayersOwnClock) {
  setenv("TZ", "Tokyo-9", 1);
  tzset();
  Sing();
  game.EndSong();
  EXPECT_LT(std::chrono::abs(Outcome().date - DateTime::Now()), std::chrono::seconds(5));
  unsetenv("TZ");
  tzset();
}

TEST_F(SongEndTest, CountsWhoeverComesToTheEnd) {
  Sing();
  Analytics::Forget();
  game.EndSong();
  game.EndSong();
  ASSERT_EQ(Analytics::Sent().size(), 1);
  EXPECT_EQ(Analytics::Sent()[0].Text(), "complete FreePlay_song_index_0 0");
  game.play.mode = GameMode::CharacterTest;
  TrackSongStart(game.play);
  EXPECT_EQ(Analytics::Sent()[1].Text(), "start song_index_0");
}

// In the frame of its coins. The very first one has no result that could tell them.
TEST_F(SongEndTest, TellsAchievementsOfEverySongOnce) {
  const auto& told = GameActivityCenter::Instance().PendingActivities();
  for (bool isFirstOfAll : {false, true}) {
    Sing();
    PlayerData::IsTutorialPlay = isFirstOfAll;
    game.EndSong();
    game.GoToResultScreen(GameResultType::WIN);
  }
  Sing();
  game.gameOver();
  ASSERT_EQ(told.size(), 3);
  EXPECT_FALSE(told[0]->DropWhenUnhandled());
  EXPECT_FALSE(told[1]->DropWhenUnhandled());
  EXPECT_TRUE(told[2]->DropWhenUnhandled()) << "it was lost";
}

TEST_F(SongEndTest, PaysNothingWhereNobodySang) {
  const int before = PlayerData::GetCoin();
  Sing();
  game.play.isBotPlay = true;
  game.EndSong();
  EXPECT_EQ(Outcome().coinBonus, 0);
  game.play.isBotPlay = false;
  Sing();
  game.gameOver();
  EXPECT_EQ(Outcome().coinBonus, 0);
  EXPECT_EQ(PlayerData::GetCoin(), before);
}

TEST_F(SongEndTest, GivesTicketsForEveryOpenDrawButNotInTheFirstSong) {
  Sing();
  game.EndSong();
  EXPECT_TRUE(Outcome().listGachaItemRewards.empty());

  const auto longer = std::make_shared<SongData>();
  for (auto id : {"first", "tilt"}) longer->listSong.emplace_back().id = id;
  level->PrepareListSong(longer);
  Sing();
  game.EndSong();
  ASSERT_EQ(Outcome().listGachaItemRewards.size(), 2);
  for (auto& [item, count] : Outcome().listGachaItemRewards) {
    EXPECT_GE(count, 2);
    EXPECT_LE(count, 18);
    EXPECT_EQ(PlayerData::GetGachaItemCount(item.id), count);
    EXPECT_TRUE(item.icon);
  }
}

TEST_F(SongEndTest, CountsPointsOfGoodSongsOnly) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  level->GetCurrentSong()->maxPP = 200;
  auto points = [this](int misses) {
    Sing();
    card.missCount = misses;
    game.EndSong();
    return Outcome().playerPP;
  };
  EXPECT_EQ(points(0), 0);
  EXPECT_EQ(Outcome().noPoints, "No points without a name");
  MainStorage::SetPlayerName("Ann");
  EXPECT_EQ(points(0), 300);
  EXPECT_EQ(points(1), 0);
  EXPECT_EQ(Outcome().noPoints, "Only the top 10% get points");
  EXPECT_EQ(PlayerPPSystem::GetWeightedTotalPP(GameConfig.PP_RANKING_TABLE_KEY), 300);

  auto event = std::make_shared<EventDataMaster>();
  event->eventId = game.play.event = "harvest";
  event->startTime = "01/01/2020 00:00:00AM";
  event->endTime = "01/01/2099 00:00:00AM";
  level->eventService.currentFarmingEvent = event;
  for (int total : {300, 600}) {
    game.play.mode = GameMode::EventMode;
    EXPECT_EQ(points(0), 300);
    EXPECT_EQ(PlayerData::GetEventPoint("harvest"), total);
  }
  level->eventService.currentFarmingEvent = nullptr;
  level->eventService.currentPPRankingEvent = event;
  for (int time = 0; time < 2; ++time) {
    game.play.mode = GameMode::EventMode;
    points(0);
    EXPECT_EQ(PlayerData::GetEventPoint("harvest"), 300) << "there the best of each song counts";
  }
  event->endTime = "01/01/2021 00:00:00AM";
  game.play.mode = GameMode::EventMode;
  EXPECT_EQ(points(0), 0);
  EXPECT_EQ(Outcome().noPoints, "No points: the event is over");
  EXPECT_EQ(PlayerData::GetEventPoint("harvest"), 300);
}

TEST_F(SongEndTest, TheFirstSongOfAllLeadsHomeWithoutAResult) {
  level->presentPlay.mode = game.play.mode = GameMode::StoryMode;
  Sing();
  PlayerData::IsTutorialPlay = true;
  const int coins = PlayerData::GetCoin();
  game.EndSong();
  EXPECT_TRUE(game.sequences.returnHomeAfterSequence);
  EXPECT_FALSE(PlayerData::IsTutorialPlay);
  EXPECT_EQ(PlayerData::GetCoin(), coins + Outcome().wonWeek->coins);
  EXPECT_TRUE(level->weeks.IsWeekCompleted(GameMode::StoryMode, 0));
  EXPECT_EQ(PlayerData::GetRating("tilt", game.play.difficulty, GameMode::StoryMode),
            int(Outcome().ratingLevel));
  EXPECT_EQ(Outcome().ratingLevel, RatingLevel::PerfectGold);
}

TEST_F(SongEndTest, AnotherSongsTuneBringsNoMedal) {
  Sing(Difficulty::hell);
  game.isCustomSong = true;
  game.EndSong();
  EXPECT_EQ(Outcome().ratingLevel, RatingLevel::None);
  EXPECT_EQ(PlayerData::GetRating("tilt", Difficulty::hell, GameMode::FreePlay), int(RatingLevel::None));
}

TEST_F(SongEndTest, ASkippedSongOpensWhatItOpensButEarnsNothing) {
  level->presentPlay.mode = game.play.mode = GameMode::StoryMode;
  Sing();
  const int coins = PlayerData::GetCoin();
  const int grade = PlayerData::GetRating("tilt", Difficulty::normal, GameMode::StoryMode);
  game.SkipSong();
  EXPECT_TRUE(level->weeks.IsWeekCompleted(GameMode::StoryMode, 0));
  EXPECT_FALSE(game.result);
  EXPECT_EQ(PlayerData::GetCoin(), coins);
  EXPECT_EQ(PlayerData::GetRating("tilt", Difficulty::normal, GameMode::StoryMode), grade);
}

TEST_F(SongEndTest, WirelessHeadphonesAreSpokenOfOnce) {
  WriteFile(home / "maps/TutorialAdjustLatencyAudioCanvas.json", "{}");
  Assets::AddRoot(home);
  auto isHinted = [this](bool wireless) {
    Sing();
    studio.mixer.SetOutput({.wireless = wireless});
    game.EndSong();
    return game.mapData->listEndAnimation.size() == 1;
  };
  EXPECT_FALSE(isHinted(false));
  EXPECT_TRUE(isHinted(true));
  EXPECT_FALSE(isHinted(true));
}

TEST_F(SongEndTest, WhoeverIsAlwaysLateIsHelpedToMatchTheBeat) {
  WriteFile(home / "maps/MatchBeatCanvas.json", "{}");
  Assets::AddRoot(home);
  auto isHinted = [this](std::initializer_list<float> late) {
    Sing();
    for (int i = 0; i < 10; ++i)
      for (float each : late) game.scoring.PlayBoxTouchedEffectText({.late = each});
    game.EndSong();
    return game.mapData->listEndAnimation.size() == 1;
  };
  EXPECT_FALSE(isHinted({0.12f, -0.12f, 0.12f})) << "hands that are still learning";
  EXPECT_FALSE(isHinted({0.02f, 0.03f, 0.02f}));
  EXPECT_TRUE(isHinted({0.12f, 0.08f, 0.1f, 0.03f}));
  EXPECT_FALSE(isHinted({0.12f, 0.08f, 0.1f, 0.03f})) << "once is enough";
}

TEST_F(SongEndTest, BoostsHelpInOneSong) {
  Sing();
  const float health = bar.MAX_HEALTH, speed = game.speed.boxSpeed;
  auto stock = [] { return PlayerData::GetBoostItemCount(BoostType::Health); };
  for (auto boost : {BoostType::Health, BoostType::Speed, BoostType::GhostTap}) {
    PlayerData::SetBoostItemCount(boost, 2);
    ActiveBoosts::Set(boost, true);
  }
  game.initGame(level->GetCurrentSong(), "", 0);
  EXPECT_EQ(stock(), 2) << "until play begins";
  Sing();
  game.BeginPlay();  // once more, after a pause
  EXPECT_EQ(stock(), 1);
  EXPECT_EQ(bar.MAX_HEALTH, 2 * health);
  EXPECT_EQ(game.speed.boxSpeed, 2 * speed);
  Hit hit{.judgement = Judgement::PERFECT};
  game.scoring.Pay(hit);
  EXPECT_EQ(hit.score, 2 * game.scoring.CalculateScore(hit)) << "faster notes bring more points";
  game.MissPressButton({});
  EXPECT_EQ(card.missCount, 0);

  game.EndSong();
  Sing();
  EXPECT_EQ(bar.MAX_HEALTH, health);
  game.MissPressButton({});
  EXPECT_EQ(card.missCount, 1);
  EXPECT_EQ(stock(), 1);

  ActiveBoosts::Set(BoostType::Health, true);
  game.Owner().DestroyNow();  // left in the middle
  EXPECT_FALSE(ActiveBoosts::Has(BoostType::Health));
}
