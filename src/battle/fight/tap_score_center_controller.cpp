#include "battle/fight/tap_score_center_controller.h"

#include "core/format.h"

namespace quorvel {

REGISTER(TapScoreController)
REGISTER(TapScoreCenterController)

void TapScoreController::Show(int value) {
  if (value == 0) return;
  txtScore->SetText(Format(value > 0 ? "+{0}" : "{0}", value));
  animator->Play("TapScoreAnimation");
}

void TapScoreCenterController::ShowScoreEffect(int value, int lane) const {
  for (auto& effect : tapScoreControllers)
    if (effect && effect->lane == lane) return effect->Show(value);
}

void TapScoreCenterController::Show(const Rewards& effects, int lane, Judgement judgement, int streak,
                                    int points) {
  for (auto& effect : effects)
    if (effect && effect->Lane() == lane) return effect->Show(judgement, streak, points);
}

}  // namespace quorvel
