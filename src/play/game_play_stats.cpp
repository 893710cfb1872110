#include "play/game_play_stats.h"

#include <algorithm>

#include "core/values/game_config.h"

namespace quorvel {

static float PercentOf(int part, int whole) { return whole == 0 ? 100 : float(part) * 100 / float(whole); }
float MatchStats::Accuracy() const { return PercentOf(hit_, totalPlayedNotes_); }
float MatchStats::PerfectAccuracy() const { return PercentOf(perfect_, totalPlayedNotesNotCombined_); }

int MatchStats::PerfectContinueCount() const {
  return std::min(GameConfig.Online.MAX_PERFECT_CONTINUOS, card_.combo);
}

int MatchStats::UpdateRewardScore(Judgement judgement) {
  int reward = 0;
  if (judgement == Judgement::PERFECT) {
    ++perfect_;
    reward = GameConfig.SCORE_TOUCHED_PERFECT + PerfectContinueCount() - 1;
  } else if (judgement != Judgement::BAD) {
    card_.combo = 0;
    const bool isGood = judgement == Judgement::GOOD;
    ++(isGood ? good_ : cool_);
    reward = isGood ? GameConfig.SCORE_TOUCHED_GOOD : GameConfig.SCORE_TOUCHED_COOL;
  }
  rewardScore_ += reward;
  return reward;
}

}  // namespace quorvel
