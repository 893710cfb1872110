/*
 * Watches a challenge while its song is sung and settles it at the end. Follow checks the result
 * so far and, on failure, schedules Break, which stops play and leads to the result screen after a
 * short wait. PrepareResultData does the final check for songs that were won and decides whether
 * coins are granted. The errand is fetched from the play state each time, not kept here.
 */
#include "modes/challenge/challenge_event_handler.h"

#include "achievements/game_activity_center.h"
#include "ads/analytics_hub.h"
#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/reward_amount.h"
#include "play/game_controller.h"
#include "play/play_flow.h"
#include "play/song_result.h"

namespace quorvel {

// Reads through the errand without a test, so callers must have one.
static void CountBroken(const ChallengeErrand& errand, const char* when) {
  AnalyticsHub::ChallengeEvents.OnBrokeChallenge(errand.PlayingChallenge->id,
                                                 errand.PlayingChallengeAchievement->id, when);
}

// ==== while it is sung ====

static void Tell(std::shared_ptr<const GameActivity> activity) {
  GameActivityCenter::Instance().PushActivity(std::move(activity));
}

// Notes are still on their way through this frame, so that it ends the song behind them.
bool ChallengeEventHandler::Follow() {
  const auto errand = ChallengeErrand::Of(game_.play);
  // Once broken, this keeps answering true and sends no further activities; without an errand it
  // answers false.
  if (!errand || isBroken_) return isBroken_;
  const bool isFailed = errand->PlayingChallengeAchievement->IsFailed(game_.result.SoFar());
  // Progress is sent even in the frame that fails, ahead of the failure itself.
  Tell(std::make_shared<ChallengeProgressActivity>(game_.result.outcome));
  if (!isFailed) return false;
  Tell(std::make_shared<ChallengeFailedActivity>(errand->PlayingChallenge, game_.result.outcome));
  game_.After(0, [this] { Break(); });
  // Set now and not in Break, which runs later; otherwise another call in between could schedule a
  // second Break.
  return isBroken_ = true;
}

void ChallengeEventHandler::Break() {
  if (game_.flow.IsOver()) return;  // it has ended in the same moment
  DebugLog::Log("Broke Challenge!!!");
  // Relies on the errand that Follow found still being there.
  CountBroken(*ChallengeErrand::Of(game_.play), "playing");
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  game_.EndHolds();
  AudioManager2::Instance().PlaySFX("lastMistake");
  constexpr float timeToSee = 1.2f;  // what it was
  game_.After(timeToSee, [this] { game_.GoToResultScreen(GameResultType::CHALLENGE_BROKEN); });
}

// ==== the end ====

// A song that was won on other conditions pays nothing.
void ChallengeEventHandler::PrepareResultData(GameResultType outcome) {
  // Comes first because the check below reads the outcome that this fills in.
  game_.result.FillGameResult(outcome);
  const auto errand = ChallengeErrand::Of(game_.play);
  const bool isWon = outcome == GameResultType::WIN && errand && game_.play.Counts();
  const bool isPassed = isWon && errand->PlayingChallenge->check(*errand->PlayingChallengeAchievement,
                                                                 FinishedSongActivity(game_.result.outcome));
  // A challenge broken during play ends with CHALLENGE_BROKEN, not WIN, so it is not counted here
  // a second time.
  if (isWon && !isPassed) CountBroken(*errand, "endGame");
  // A won song that fails the challenge is passed on as LOSE, for which CalculateCoinBonus gives
  // 0.
  game_.GrantCoinBonus(isPassed ? GameResultType::WIN : GameResultType::LOSE);
}

int ChallengeEventHandler::CalculateCoinBonus(GameResultType outcome) const {
  if (outcome != GameResultType::WIN || !game_.play.song) return 0;
  const Difficulty difficulty = game_.play.difficulty;
  // The song's own bonus goes first, even if it is 0; the default for the difficulty applies only
  // when the song names none.
  const int coins = game_.play.song->GetCoinBonus(difficulty).value_or(game_.GetDefaultSongCoins(difficulty));
  return RewardAmount(float(coins), GameConfig.REWARD_COIN_BOOST_RATIO);
}

int ChallengeEventHandler::GetDefaultSongCoins(Difficulty difficulty) {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY;
    case Difficulty::hard: return GameConfig.NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD;
    case Difficulty::hell: return GameConfig.NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL;
    default: return GameConfig.NUM_COIN_BONUS_EACH_SONG_CHALLENGE;
  }
}

}  // namespace quorvel
