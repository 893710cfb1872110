#include "play/song_result.h"

#include "achievements/game_activity_center.h"
#include "catalogue/level_controller.h"
#include "core/values/player_data.h"
#include "core/values/reward_amount.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"
#include "engine/objects/random.h"
#include "play/death.h"
#include "play/game_controller.h"
#include "play/scoring.h"
#include "play/song_points.h"
#include "stage/map_data.h"

namespace quorvel {

static void TellHits(const ScoreCard& card) {
  auto& data = DataTransaction::Instance();
  data.perfectCount = card.perfectCount;
  data.goodCount = card.goodCount;
  data.coolCount = card.coolCount;
  data.badCount = card.badCount;
  data.missCount = card.missCount;
  data.gameAccuracy = card.GetAccuracy();
  data.ratingFC = card.GetRatingFC();
}

// The very first song leads home without a result. Its medal and its week are won all the same.
void SongResult::Keep(GameResultType outcome) {
  if (std::exchange(kept_, record) == record) return;
  if (!game_.death.returnHomeAfterSequence) return game_.PrepareResultData(outcome);
  TellHits(game_.scoring.card);
  Grade(outcome);
  DataTransaction::Instance().wonWeek = WinSong();
}

void SongResult::Prepare(GameResultType outcome) {
  FillGameResult(outcome);
  const ScoreCard& card = game_.scoring.card;
  auto& data = DataTransaction::Instance();
  TellHits(card);
  data.topPercent = record->TopPercent;
  data.matchRecorder = record;
  data.ratingAccuracy = card.GetAccuracyRating();
  data.hasCustomSong = game_.isCustomSong;
  Grade(outcome);
  data.gameResult = outcome;
  data.wonWeek = outcome == GameResultType::WIN ? WinSong() : std::nullopt;
  game_.GrantCoinBonus(outcome);
  data.playerPP = outcome == GameResultType::WIN ? game_.points.Report() : 0;
}

void SongResult::FillGameResult(GameResultType outcome) {
  const auto& level = *LevelController::ins;
  const ScoreCard& card = game_.scoring.card;
  record->gameMode = game_.play.mode;
  record->Date = DateTime::Now();
  record->IsWin = outcome == GameResultType::WIN;
  record->IsClearWeek = level.weeks.IsClearWeek();
  record->IsTryWeek = level.IsTryWeek;
  record->Score = card.score;
  record->PerfectCount = card.perfectCount;
  record->GoodCount = card.goodCount;
  record->CoolCount = card.coolCount;
  record->MissCount = card.missCount;
  record->Accuracy = card.GetAccuracy();
  record->TopPercent = card.GetTopPercent(game_.scoring.passedPlayerNoteCount);
  record->pressedLanes = card.pressedLanes;
}

// The last notes of a song would otherwise bring its best grade and all its coins within seconds.
static bool IsPart(const Play& play) { return play.startTimeCustom > 0 || play.endTimeCustom > 0; }

void SongResult::Grade(GameResultType outcome) {
  auto& data = DataTransaction::Instance();
  data.ratingLevel =
      GetRatingLevel(data.ClearPercent(), data.ratingFC, outcome == GameResultType::WIN,
                     game_.play.isBotPlay || IsPart(game_.play), Of(game_.play.mode).isPractice);
  KeepGrade(game_.songID, game_.play);
}

void SongResult::KeepGrade(const std::string& song, const Play& play) {
  auto& data = DataTransaction::Instance();
  const int before = PlayerData::GetRating(song, play.difficulty, play.mode);
  const bool isBetter = PlayerData::SetRating(song, play.difficulty, int(data.ratingLevel), play.mode);
  if (!isBetter || data.hasCustomSong) return;
  data.ratingLevelFreePlay = data.ratingLevel;
  data.ratingLevelFreeplayBefore = RatingLevel(before);
  data.difficultModeFreePlay = play.difficulty;
  data.songIdNewRatingFreePlay = song;
}

// ---- coins ----

std::optional<WonWeek> SongResult::WinSong() {
  const auto week = LevelController::ins->WinSong();
  if (week) Wallet::Earn({Currency::coin, week->coins}, "week");
  return week;
}

void SongResult::GrantCoinBonus(GameResultType outcome) {
  auto& data = DataTransaction::Instance();
  data.coinBonus = 0;
  if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0 || !game_.play.Counts() || IsPart(game_.play)) return;
  data.coinBonus = game_.CalculateCoinBonus(outcome);
  Wallet::Earn({Currency::coin, data.coinBonus}, "song");
  RollGachaReward(outcome);
}

int SongResult::CalculateCoinBonus(GameResultType outcome) const {
  int& times = DataTransaction::Instance().xCoinTimes = 1;
  const SongPtr& song = game_.play.song;
  if (outcome != GameResultType::WIN || !song) return 0;
  const Difficulty difficulty = game_.play.difficulty;
  const int own = song->GetCoinBonus(difficulty);
  const int coins = own == -1 ? game_.GetDefaultSongCoins(difficulty) : own;
  auto singer = game_.mapData ? game_.mapData->myPlayer : nullptr;
  if (singer && singer->characterResource) times = singer->characterResource->GetCoinMultiplier();
  return RewardAmount(float(coins) * float(times), GameConfig.REWARD_COIN_BOOST_RATIO);
}

int SongResult::GetDefaultSongCoins(Difficulty difficulty) {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.NUM_COIN_BONUS_EACH_SONG_EASY;
    case Difficulty::hard: return GameConfig.NUM_COIN_BONUS_EACH_SONG_HARD;
    case Difficulty::hell: return GameConfig.NUM_COIN_BONUS_EACH_SONG_HELL;
    default: return GameConfig.NUM_COIN_BONUS_EACH_SONG;
  }
}

// ---- tickets ----

static int MostTickets(Difficulty difficulty) {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG_EASY;
    case Difficulty::hard: return GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG_HARD;
    case Difficulty::hell: return GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG_HELL;
    default: return GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG;
  }
}

// The first song of all gives none.
void SongResult::RollGachaReward(GameResultType outcome) {
  auto& rewards = DataTransaction::Instance().listGachaItemRewards;
  rewards.clear();
  const std::string collection = "gacha/GachaMasterCollection";
  const bool hasDraws = GameConfig.GACHA_SYSTEM_ENABLE >= 1 && Assets::Has(collection + ".json");
  if (outcome != GameResultType::WIN || !hasDraws || LevelController::ins->currentSongId < 1) return;
  for (auto& gacha : Assets::Load<GachaMasterCollection>(collection)->GetActiveGachaMasters()) {
    const int rolled = Dice().Int(1, MostTickets(game_.play.difficulty));
    const int tickets = RewardAmount(float(rolled), GameConfig.REWARD_COIN_BOOST_RATIO);
    Wallet::Earn({Currency::ticket, tickets, gacha.itemRequire.id}, "song");
    rewards.push_back({gacha.itemRequire, tickets});
  }
}

// ---- told to others ----

void SongResult::PushFinished() const {
  Log("PushFinishedGameActivity: " + record->ToString());
  GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedSongActivity>(record));
}

void SongResult::PushFailed() const {
  GameActivityCenter::Instance().PushActivity(std::make_shared<FailedSongActivity>(record));
}

}  // namespace quorvel
