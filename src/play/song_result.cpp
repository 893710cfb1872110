#include "play/song_result.h"

#include "achievements/game_activity_center.h"
#include "catalogue/level_controller.h"
#include "content/gacha_master.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "core/values/reward_amount.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"
#include "engine/objects/random.h"
#include "play/game_controller.h"
#include "play/scoring.h"
#include "play/sequences.h"
#include "play/song_points.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

void SongResult::Begin() {
  outcome = std::make_shared<PlayOutcome>(PlayOutcome{.play = game_.play});
  if (game_.play.song) outcome->bestScore = Scores::BestOf(game_.play);
}

// Two people count against each other, each in an own way.
void SongResult::AddScore() const {
  if (game_.AreTwoPlaying()) return;
  LevelController::ins->scores.AddScore(game_.play, game_.scoring.card.score, game_.isCustomSong);
}

void SongResult::KeepScore() const {
  AddScore();
  LevelController::ins->scores.TakeBack();
}

void SongResult::Keep(GameResultType result) {
  if (std::exchange(kept_, outcome) == outcome) return;
  game_.sequences.returnHomeAfterSequence ? PrepareFirstSong(result) : game_.PrepareResultData(result);
  if (outcome->gameResult == GameResultType::WIN) game_.PushFinishedGameActivity();
  if (outcome->gameResult == GameResultType::LOSE) PushFailed();
}

// It leads home without a result. Its medal and its week are won all the same.
void SongResult::PrepareFirstSong(GameResultType result) {
  FillGameResult(result);
  Grade();
  outcome->wonWeek = WinSong();
}

void SongResult::Prepare(GameResultType result) {
  FillGameResult(result);
  Grade();
  if (outcome->IsWin()) outcome->wonWeek = WinSong();
  game_.GrantCoinBonus(result);
  if (outcome->IsWin()) game_.points.Report(*outcome);
}

const PlayOutcome& SongResult::SoFar() const {
  outcome->card = game_.scoring.card;
  outcome->topPercent = outcome->card.GetTopPercent(game_.scoring.passedPlayerNoteCount);
  return *outcome;
}

// Whoever brings or shares a few seconds of music, or a song with hardly a note in it, would soon be rich.
static bool IsWhole(const GameController& game) {
  constexpr float shortest = 60, fewestNotesASecond = 0.75f;  // of our own songs
  if (game.play.IsPart()) return false;
  if (!game.play.customAudioClip && !Of(game.play.mode).isShared) return true;
  const float seconds = game.musicController->GetTotalTimePlay();
  return seconds >= shortest && float(game.scoring.passedPlayerNoteCount) >= fewestNotesASecond * seconds;
}

// A run of songs counts as one. What does not count has only the score of its song.
void SongResult::FillGameResult(GameResultType result) {
  const auto& level = *LevelController::ins;
  outcome->play = game_.play;
  outcome->next = level.GetNextSong();
  outcome->gameResult = result;
  SoFar();
  outcome->date = DateTime::Now();
  outcome->runScore = game_.play.Counts() ? level.scores.currentScore : outcome->card.score;
  outcome->highScore = level.scores.GetHighScore(outcome->runScore, game_.play.song->id);
  outcome->isClearWeek = level.weeks.IsClearWeek();
  outcome->hasCustomSong = game_.isCustomSong;
  outcome->isWhole = IsWhole(game_);
  DataTransaction::Instance().outcome = outcome;
}

// The last notes of a song would otherwise bring its best grade within seconds, and so would an easier tune.
void SongResult::Grade() {
  const ScoreCard& card = outcome->card;
  const Play& play = game_.play;
  outcome->ratingLevel = GetRatingLevel(card.ClearPercent(), card.GetRatingFC(), outcome->IsWin(),
                                        play.isBotPlay || game_.isCustomSong, Of(play.mode).isPractice);
  KeepGrade(outcome);
}

// If it is the player's best, the list of songs celebrates it.
void SongResult::KeepGrade(const PlayOutcomePtr& outcome) {
  const Play& play = outcome->play;
  const int before = PlayerData::GetRating(play.song->id, play.difficulty, play.mode);
  const bool isBetter =
      PlayerData::SetRating(play.song->id, play.difficulty, int(outcome->ratingLevel), play.mode);
  if (!isBetter || outcome->hasCustomSong) return;
  DataTransaction::Instance().newGrade = outcome;
  DataTransaction::Instance().ratingLevelFreeplayBefore = RatingLevel(before);
}

// ---- coins ----

std::optional<WonWeek> SongResult::WinSong() {
  const auto week = LevelController::ins->WinSong();
  if (week) Wallet::Earn({Currency::coin, week->coins}, "week");
  return week;
}

void SongResult::GrantCoinBonus(GameResultType result) {
  if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0 || !game_.play.Counts() || !outcome->isWhole) return;
  outcome->coinBonus = game_.CalculateCoinBonus(result);
  Wallet::Earn({Currency::coin, outcome->coinBonus}, "song");
  RollGachaReward(result);
}

int SongResult::CalculateCoinBonus(GameResultType result) const {
  const SongPtr& song = game_.play.song;
  if (result != GameResultType::WIN || !song) return 0;
  const Difficulty difficulty = game_.play.difficulty;
  const int coins = song->GetCoinBonus(difficulty).value_or(game_.GetDefaultSongCoins(difficulty));
  auto singer = game_.mapData ? game_.mapData->myPlayer : nullptr;
  if (singer && singer->characterResource)
    outcome->xCoinTimes = singer->characterResource->GetCoinMultiplier();
  return RewardAmount(float(coins) * float(outcome->xCoinTimes), GameConfig.REWARD_COIN_BOOST_RATIO);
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
void SongResult::RollGachaReward(GameResultType result) {
  const std::string collection = GachaMasterCollection::path;
  const bool hasDraws = GameConfig.GACHA_SYSTEM_ENABLE >= 1 && Assets::Has(collection + ".json");
  if (result != GameResultType::WIN || !hasDraws || LevelController::ins->currentSongId() < 1) return;
  for (auto& gacha : Assets::Load<GachaMasterCollection>(collection)->GetActiveGachaMasters()) {
    const int rolled = Dice().Int(1, MostTickets(game_.play.difficulty));
    const int tickets = RewardAmount(float(rolled), GameConfig.REWARD_COIN_BOOST_RATIO);
    Wallet::Earn({Currency::ticket, tickets, gacha.itemRequire.id}, "song");
    outcome->listGachaItemRewards.push_back({gacha.itemRequire, tickets});
  }
}

// ---- told to others ----

void SongResult::PushFinished() const {
  Log("PushFinishedGameActivity: " + outcome->ToString());
  GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedSongActivity>(outcome));
}

void SongResult::PushFailed() const {
  GameActivityCenter::Instance().PushActivity(std::make_shared<FailedSongActivity>(outcome));
}

}  // namespace quorvel
