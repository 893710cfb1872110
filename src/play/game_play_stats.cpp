#include "play/game_play_stats.h"

#include <algorithm>

#include "core/values/game_config.h"

namespace quorvel {

static float PercentOf(int part, int whole) {
  return whole == 0 ? 100 : std::clamp(float(part) * 100 / float(whole), 0.f, 100.f);
}

float GamePlayStats::PerfectAccuracy() const { return PercentOf(Perfect, TotalPlayedNotesNotCombined); }
float MatchStats::Accuracy() const { return PercentOf(Hit, TotalPlayedNotes); }

int GamePlayStats::PerfectContinueCount() const {
  return std::min(GameConfig.Online.MAX_PERFECT_CONTINUOS, Streak());
}

int GamePlayStats::UpdateRewardScore(Judgement judgement) {
  int reward = 0;
  switch (judgement) {
    case Judgement::PERFECT:
      ++Perfect;
      reward = GameConfig.SCORE_TOUCHED_PERFECT + PerfectContinueCount() - 1;
      break;
    case Judgement::GOOD:
      ++Good;
      reward = GameConfig.SCORE_TOUCHED_GOOD;
      break;
    case Judgement::COOL:
      ++Cool;
      reward = GameConfig.SCORE_TOUCHED_COOL;
      break;
    case Judgement::BAD: return 0;
  }
  if (judgement != Judgement::PERFECT) Streak() = 0;
  RewardScore += reward;
  return reward;
}

}  // namespace quorvel
