/*
 * Judges single notes by their distance and whole songs by how much was cleared.
 */
#include "catalogue/judgement.h"

#include <algorithm>
#include <cmath>

#include "core/texts/text_translator.h"
#include "core/values/game_config.h"

namespace quorvel {

float JudgementScale(float speedRate) { return std::min(GameConfig.MAX_MULTI_TOUCH_AREA, speedRate); }

Judgement Judge(float distance, float scale) {
  // The windows go from narrow to wide, so the first that fits is the best. At scale 1.2 they
  // reach 0.6, 0.9 and 1.08, and a distance of -0.7 is GOOD.
  const std::pair<Judgement, float> windows[] = {
      {Judgement::PERFECT, 0.5f}, {Judgement::GOOD, 0.75f}, {Judgement::COOL, 0.9f}};
  for (auto [judgement, reach] : windows)
    if (std::abs(distance) <= reach * scale) return judgement;
  return Judgement::BAD;
}

std::string TimingText(float secondsLate) {
  // Rounding comes before the choice of words, so 0.0004 seconds late reads as 0 ms.
  const int late = int(std::lround(secondsLate * 1000));
  return Translated(late < 0 ? "{0} ms early" : late > 0 ? "{0} ms late" : "{0} ms", std::abs(late));
}

RatingLevel GetRatingLevel(int clearPercent, const std::string& ratingFC, bool isWin, bool isBotPlay,
                           bool isPractice) {
  if (isBotPlay || isPractice) return RatingLevel::None;
  if (!isWin) return RatingLevel::Bad;
  // The percentage is whole: 99 is still Excellent, and only 100 gets here.
  if (clearPercent > 99) return ratingFC == "SFC" ? RatingLevel::PerfectGold : RatingLevel::Perfect;
  if (clearPercent > 89) return RatingLevel::Excellent;
  if (clearPercent > 69) return RatingLevel::Great;
  if (clearPercent > 49) return RatingLevel::Good;
  return RatingLevel::Bad;
}

}  // namespace quorvel
