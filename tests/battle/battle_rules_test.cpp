#include <set>

#include "battle/rules/battle_books.h"
#include "battle/rules/battle_scoreboard.h"
#include "battle/rules/played_songs_store.h"
#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/objects/random.h"
#include "engine/objects/world.h"
#include "online/client/neighbours.h"

using namespace quorvel;

namespace {

struct BattleRules : NewPlayer {
  BattleRules() {
    Dice().Seed(7);
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  }
  ~BattleRules() override { ApplicationServerHost::server.reset(); }

  LogCapture log;
  World world;
  ScoreCard card;
  MatchStats player{card};
};

struct Someone : GamePlayStats {  // who has that accuracy
  explicit Someone(float accuracy) : accuracy(accuracy) { TotalNotes = 1; }
  float Accuracy() const override { return accuracy; }
  float accuracy;

 protected:
  int& Streak() override { return streak; }
  int Streak() const override { return streak; }
  int streak = 0;
};

FakeFoe Recorded(std::vector<RecordingNote> notes) {
  FakeFoe foe;
  foe.recordingNotes = std::move(notes);
  return foe;
}

}  // namespace

// ---- how it stands ----

TEST_F(BattleRules, ShareTheBarByWhatSetsTheTwoApart) {
  struct Case {
    float player, foe, rate;
    BattleOutcome outcome;
  };
  for (auto [mine, theirs, rate, outcome] : {Case{100, 100, 0.5f, BattleOutcome::DRAW},
                                             {100, 0, 1, BattleOutcome::WIN},
                                             {90, 80, 0.67f, BattleOutcome::WIN},
                                             {40, 50, 0.22f, BattleOutcome::LOSE},
                                             {0, 0, 0.5f, BattleOutcome::DRAW}}) {
    Someone me(mine), they(theirs);
    const BattleScoreboard board(me, they);
    EXPECT_FLOAT_EQ(board.GetHealthRate(), rate) << mine << " against " << theirs;
    EXPECT_EQ(board.GetOutcome(), outcome);
    EXPECT_EQ(board.IsDecided(), rate == 1);
  }
  Someone me(100), they(0);
  they.TotalNotes = 0;
  EXPECT_EQ(BattleScoreboard(me, they).GetHealthRate(), 0.5f) << "before the chart is there";
}

TEST_F(BattleRules, CountWhatThePlayerSingsAndKeepIt) {
  Someone foe(50);
  BattleScoreboard board(player, foe);
  card.combo = 1;
  EXPECT_EQ(board.RecordPlayerHit(1, 2, 3, Judgement::PERFECT), 3);  // a hold that was let go early
  EXPECT_EQ(player.Hit, 2);
  EXPECT_EQ(player.Miss, 1);
  card.combo = 9;
  EXPECT_EQ(board.RecordPlayerHit(2, 1, 1, Judgement::PERFECT), 7) << "a streak counts up to five";
  EXPECT_EQ(board.RecordPlayerHit(3, 1, 1, Judgement::GOOD), 2);
  EXPECT_EQ(card.combo, 0);
  for (int note = 4; note <= 10; ++note) board.RecordPlayerMiss(note, 1);
  ASSERT_EQ(board.NoteMilestones.size(), 1u);
  EXPECT_FLOAT_EQ(board.NoteMilestones[0].accuracy, 0.3f);
  EXPECT_EQ(board.RecordingNotes.size(), 10u);
  EXPECT_EQ(board.RecordingNotes[9].point, -1);
  for (int i = 0; i < 9; ++i) board.RecordWrongPress();
  EXPECT_EQ(player.Hit, 0);
  EXPECT_EQ(player.Miss, 17);
  for (int note = 11; note <= 20; ++note) board.RecordPlayerMiss(note, 1);
  EXPECT_EQ(board.NoteMilestones.back().accuracy, 0) << "each ten count by themselves";
}

TEST_F(BattleRules, KnowWhatIsLeftOfADamagedTableOfWeeks) {
  auto& battles = BattleGameConfiguration::Instance();
  for (auto [text, weeks] :
       {std::pair("null", 0), {"nonsense", 0}, {R"({"weeks": [{"number": 1}, {"nu)", 2}}) {
    GameConfig.Online.WEEK_CONFIGURATION = text;
    battles.FillUnlockWeekCollection();
    EXPECT_EQ(battles.UnlockWeeks.unlockWeeks.size(), std::size_t(weeks)) << text;
  }
}

// ---- foes ----

TEST_F(BattleRules, LetBotsSingAsWasRecorded) {
  RecordingNote perfect, good, missed;
  perfect.id = 1, perfect.point = 1, perfect.rewardScore = 5;
  good.id = 2, good.point = 3, good.rewardScore = GameConfig.SCORE_TOUCHED_GOOD;
  missed.id = 3, missed.point = -1;
  FakeFoeGamePlay foe(Recorded({perfect, good, missed}));
  EXPECT_EQ(foe.Accuracy(), 100);
  std::string heard;
  for (int id : {1, 2, 3}) {
    const FoeAnswer answer = foe.DecideFoeNote({id, id == 3 ? 2 : 1});
    heard += answer.IsMiss() ? "miss " : std::string(NameOf(answer.judgement)) + " ";
    foe.Count({id, id == 3 ? 2 : 1}, answer);
  }
  EXPECT_EQ(heard, "PERFECT GOOD miss ");
  EXPECT_EQ(foe.Accuracy(), 43.75f);
  EXPECT_EQ(foe.Hit, 0) << "whoever was recorded has them";
}

TEST_F(BattleRules, SteerOtherBotsTowardsTheirAim) {
  for (auto [aim, reached] : {std::pair{0.f, 40}, {0.5f, 50}, {0.9f, 80}}) {
    FakeFoe bot;
    bot.touchAccuracy = aim;
    FakeFoeGamePlay foe(bot);
    for (int id = 0; id < 2000; ++id) foe.Count({id, 1}, foe.DecideFoeNote({id, 1}));
    EXPECT_NEAR(foe.Accuracy(), reached, 8) << "aiming at " << aim;
  }
}

TEST_F(BattleRules, FollowSomebodyElseAsTheirDeviceTells) {
  LiveFoeGamePlay foe;
  auto next = [&] {
    const FoeAnswer answer = foe.DecideFoeNote({1, 2});
    return answer.IsMiss() ? "miss" : std::string(NameOf(answer.judgement)) + std::to_string(answer.points);
  };
  EXPECT_EQ(next(), "PERFECT2") << "nothing was heard of them yet";
  UpdatingFoeScoreResponse score;
  score.totalHit = 4, score.totalMiss = 3, score.totalRewardScore = 2, score.accuracy = 5714;
  foe.Take(score);
  foe.Take(score);  // it came twice
  EXPECT_EQ(next() + " " + next() + " " + next(), "miss GOOD2 PERFECT2");
  EXPECT_FLOAT_EQ(foe.Accuracy(), 57.14f);
  score.accuracy = 2'000'000'000, score.totalHit = -5, score.totalRewardScore = -9;
  foe.Take(score);
  EXPECT_EQ(foe.Accuracy(), 100);
  EXPECT_EQ(foe.Hit, 0);
}

TEST_F(BattleRules, LetBotsSayWhatTheyFeelNowAndThen) {
  struct Case {
    float rate;
    std::set<std::string> says;
  };
  const Case cases[] = {{0.25f, {"happy", "laughing", "love", "clown"}},
                        {0.5f, {}},
                        {0.6f, {"confused", "surprise", "depression", "crying"}},
                        {0.75f, {"angry", "crying", "dislike", "confused"}}};
  for (auto& [rate, says] : cases) {
    FakeFoeGamePlay foe(FakeFoe{});
    std::set<std::string> heard;
    int last = -9;
    for (int note = 0; note < 20'000; ++note) {
      const std::string emoji = foe.PickEmoji(note % 9 == 8, rate);
      if (emoji.empty()) continue;
      EXPECT_GE(note - last, 5);
      last = note;
      heard.insert(emoji);
    }
    EXPECT_EQ(heard, says) << rate;
  }
}

// ---- a career ----

// Notes of a chart: most are short, some are held.
static std::vector<int> ChartFor(Difficulty difficulty) {
  std::vector<int> pieces;
  const int notes = 60 + 50 * int(difficulty);
  for (int note = 0; note < notes; ++note) pieces.push_back(Dice().Chance(0.15f) ? Dice().Int(2, 6) : 1);
  return pieces;
}

static BattleOutcome Fight(float hitRate, Difficulty difficulty, int trophies) {
  FakeFoeRequest request;
  request.totalTrophy = trophies;
  request.difficulty = difficulty;
  FakeFoeGamePlay foe(NeighbourOf(request));
  ScoreCard card;
  MatchStats player(card);
  BattleScoreboard board(player, foe);
  player.TotalNotes = foe.TotalNotes = 1;
  int id = 0;
  for (int pieces : ChartFor(difficulty)) {
    ++id;
    if (Dice().Chance(hitRate))
      board.RecordPlayerHit(id, pieces, pieces, Judgement::PERFECT);
    else
      board.RecordPlayerMiss(id, GameConfig.Online.MISS_POINT_BY_NOTE);
    foe.Count({id, pieces}, foe.DecideFoeNote({id, pieces}));
  }
  return board.GetOutcome();
}

TEST_F(BattleRules, BringFoesWhoAreWorthBeating) {
  for (Difficulty difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard, Difficulty::hell})
    for (float hitRate : {0.7f, 0.85f, 0.95f}) {
      int trophies = 100, won = 0;
      for (int battle = 0; battle < 200; ++battle) {
        const BattleOutcome outcome = Fight(hitRate, difficulty, trophies);
        if (outcome == BattleOutcome::WIN) trophies += 10;
        if (outcome == BattleOutcome::LOSE) trophies = std::max(0, trophies - 10);
        won += battle >= 100 && outcome == BattleOutcome::WIN;
      }
      EXPECT_GE(won, 33) << NameOf(difficulty) << ", hitting " << hitRate;
      EXPECT_LE(won, 67) << NameOf(difficulty) << ", hitting " << hitRate;
    }
}

// ---- what it brings and costs ----

namespace {

// A server that knows of 100 trophies, and is asked as little as possible.
struct BattleCosts : BattleRules {
  BattleCosts() {
    Assets::AddRoot("assets");  // a toast tells what leaving has cost
    ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
    auto& server = *ApplicationServerHost::server;
    auto change = [this](int by) {
      return [this, by](const SongTrophy&) {
        BattleResultResponse answer;
        answer.changedTrophy = by;
        answer.totalTrophy = trophies += by;
        answer.level = 3;
        return answer;
      };
    };
    server.WinSong.Answer(change(10));
    server.LoseSong.Answer(change(-10));
    PlayerData::SetCoin(5);
    Of(std::make_shared<FakeFoe>());
  }
  ~BattleCosts() override { Assets::Reset(); }
  BattleBooks& Of(UserPtr foe, bool isAmongFriends = false) {
    Battle battle;
    if (std::dynamic_pointer_cast<FoundFoe>(foe)) battle.GameId = "live";
    battle.Foe = std::move(foe);
    battle.IsInvitationMatch = isAmongFriends;
    battle.IsRankedMatch = !isAmongFriends;
    return *(books = std::make_unique<BattleBooks>(battle, "s1"));
  }
  void Settle(BattleOutcome outcome) {
    BattleEnd end;
    end.outcome = outcome;
    books->Settle(end, {}, [this](const BattleEnd& booked) {
      told = booked.isCounted ? std::to_string(booked.trophies) : "uncounted";
    });
  }
  std::string Booked() const {
    return std::to_string(trophies) + " " + std::to_string(PlayerData::GetCoin()) +
           (MainStorage::HasAbandonedGame()
                ? " owes " + std::to_string(MainStorage::GetAbandonedGameCrownPenalty())
                : "");
  }

  int trophies = 100;
  std::string told;
  std::unique_ptr<BattleBooks> books;
};

}  // namespace

TEST_F(BattleCosts, AreBookedOnceWhicheverWayItEnds) {
  struct Case {
    const char* name;
    std::function<void(BattleCosts&)> end;
    const char* booked;
  };
  const auto trainer = [] { return std::make_shared<TrainerBot>(); };
  const Case cases[] = {
      {"won", [](auto& f) { f.Settle(BattleOutcome::WIN), f.Settle(BattleOutcome::WIN), f.books->Leave(); },
       "110 25"},
      {"lost", [](auto& f) { f.Settle(BattleOutcome::LOSE), f.books->Leave(); }, "90 5"},
      {"drawn", [](auto& f) { f.Settle(BattleOutcome::DRAW); }, "100 5"},
      {"left", [](auto& f) { f.books->Leave(), f.books->Leave(), f.Settle(BattleOutcome::WIN); }, "90 5"},
      {"left somebody", [](auto& f) { f.Of(std::make_shared<FoundFoe>()).Leave(); }, "90 5 owes 10"},
      {"left by the foe", [](auto& f) { f.books->Forgive(), f.books->Leave(); }, "100 5"},
      {"a friend left", [](auto& f) { f.Of(std::make_shared<FoundFoe>(), true).Leave(); }, "100 5"},
      {"trained and won", [&](auto& f) { f.Of(trainer()), f.Settle(BattleOutcome::WIN); }, "100 5"},
      {"trained and left", [&](auto& f) { f.Of(trainer()).Leave(); }, "100 5"},
      {"hidden", [](auto& f) { f.books->GoAway(); }, "100 5 owes 10"},
      {"back soon", [](auto& f) { f.books->GoAway(), f.books->GoAway(), f.books->ComeBack(4); }, "100 5"},
      {"back late", [](auto& f) { f.books->GoAway(), f.books->ComeBack(6), f.books->Leave(); },
       "100 5 owes 10"},
      {"hidden when the foe left",
       [](auto& f) { f.books->GoAway(), f.books->Forgive(), f.books->ComeBack(9); }, "100 5"}};
  for (auto& [name, end, booked] : cases) {
    trophies = 100;
    PlayerData::SetCoin(5);
    MainStorage::ClearAbandonedGame();
    Of(std::make_shared<FakeFoe>());
    end(*this);
    EXPECT_EQ(Booked(), booked) << name;
  }
}

TEST_F(BattleCosts, AreToldUntilAServerHears) {
  auto& server = *ApplicationServerHost::server;
  const auto wins = server.WinSong.answer, loses = server.LoseSong.answer;
  server.WinSong.answer = server.LoseSong.answer = [](auto&, auto, auto onFailed) { onFailed(); };
  Settle(BattleOutcome::WIN);
  EXPECT_EQ(told + ", " + Booked(), "uncounted, 100 25") << "coins come at once";
  for (int i = 0; i < 2; ++i) Of(std::make_shared<FakeFoe>()), Settle(BattleOutcome::LOSE);
  Of(std::make_shared<FakeFoe>()).Leave();
  EXPECT_TRUE(UnheardBattles::Any());
  UnheardBattles::TellAgain();
  EXPECT_EQ(Booked(), "100 25");

  std::set<std::string> rooms;
  std::function<void()> answerLate;
  server.WinSong.answer = [&](auto& song, auto& onSuccess, auto& onFailed) {
    rooms.insert(song.roomId);
    wins(song, onSuccess, onFailed);
  };
  server.LoseSong.answer = [&](auto& song, auto& onSuccess, auto& onFailed) {
    if (rooms.insert(song.roomId).second && !answerLate)
      answerLate = [=, song = song] { loses(song, onSuccess, onFailed); };
    else
      loses(song, onSuccess, onFailed);
  };
  for (int i = 0; i < 2; ++i) UnheardBattles::TellAgain();
  EXPECT_EQ(rooms.size(), 4u);
  EXPECT_EQ(Booked(), "90 25") << "of one nobody has answered yet";
  answerLate();
  EXPECT_EQ(Booked(), "80 25");
  EXPECT_FALSE(UnheardBattles::Any());
}

TEST_F(BattleCosts, AddUpUntilTheNextVisit) {
  Of(std::make_shared<FoundFoe>()).Leave();
  Of(std::make_shared<FakeFoe>()).GoAway();
  EXPECT_TRUE(books->ComeBack(1));
  EXPECT_EQ(Booked(), "90 5 owes 10") << "for the battle before";
  GameConfig.Online.QUIT_GAME_CROWN_PENALTY = 0;
  Of(std::make_shared<FakeFoe>()).GoAway();
  EXPECT_EQ(Booked(), "90 5 owes 15");
  EXPECT_EQ(BattleBooks::TellWhatWasOwed(15), "You left a battle before it was over. Trophies lost: 15");
}

TEST_F(BattleCosts, LeaveTrophiesAloneThatAStandInDoesNotKnow) {
  ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
  auto& player = *BattleGameConfiguration::Instance().Player;
  player.playerTrophy.totalTrophy = 70;
  Settle(BattleOutcome::WIN);
  EXPECT_EQ(player.TotalTrophy(), 70);
}

TEST_F(BattleRules, RememberWhichSongsWereFoughtFor) {
  for (const char* song : {"a", "b", "a"}) PlayedSongsStore::AddPlayedSong(song);
  EXPECT_EQ(Kept<std::string>("PLAYED_SONGS"), ",a,b");
}
