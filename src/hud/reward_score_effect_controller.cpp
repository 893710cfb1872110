/*
 * Writes the points and the name of a judgement and starts their animations, each if its setting
 * allows it. BAD changes nothing. Perfect ones show their streak from the second on: a streak of 3
 * adds "x3".
 */
#include "hud/reward_score_effect_controller.h"

#include "core/format.h"
#include "core/values/setting_controller.h"

namespace quorvel {

REGISTER(RewardScoreEffectController)

void RewardScoreEffectController::Show(Judgement judgement, int perfectStreak, int score) {
  if (judgement == Judgement::BAD) return;
  const bool isStreak = judgement == Judgement::PERFECT && perfectStreak >= 2;
  txtScore->SetText(Format("+{0}", score));
  txtBoxState->SetText(Format(isStreak ? "{0} x{1}" : "{0}", NameOf(judgement), perfectStreak));
  if (SettingController::IsShowRatingStatus()) animator->Play("TapScoreAnimation");
  if (SettingController::IsShowHUD) scoreAnimator->Play("TapScoreAnimation");
}

}  // namespace quorvel
