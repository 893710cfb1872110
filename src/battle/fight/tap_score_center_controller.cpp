#include "battle/fight/tap_score_center_controller.h"

#include "core/format.h"
#include "core/values/setting_controller.h"
#include "engine/widgets/canvas.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"

namespace quorvel {

REGISTER(TapScoreController)
REGISTER(TapScoreCenterController)

void TapScoreController::Show(int value) {
  if (value == 0 || !SettingController::IsShowHUD) return;
  txtScore->SetText(Format(value > 0 ? "+{0}" : "{0}", value));
  animator->Play("TapScoreAnimation");
}

// The player may have moved the line.
void TapScoreCenterController::StandOverLine(Component& effect) const {
  const auto game = LaneGameController::THIS;
  const Ref<Board> board = game ? game->lanes.BoardOf(false) : nullptr;
  if (!board || !game->mainCamera) return;
  const Vec2 line = FromScreen(Owner(), game->mainCamera->WorldToScreen({0, board->tapY}));
  effect.Owner().position.y = line.y + overLine;
}

void TapScoreCenterController::ShowScoreEffect(int value, int lane) const {
  for (auto& effect : tapScoreControllers) {
    if (!effect || effect->lane != lane) continue;
    StandOverLine(*effect);
    return effect->Show(value);
  }
}

void TapScoreCenterController::ShowPlayerBoxEffect(int lane, Judgement judgement, int streak,
                                                   int points) const {
  for (auto& effect : playerRewardScoreEffectControllers)
    if (effect && effect->Lane() == lane) StandOverLine(*effect);
  Show(playerRewardScoreEffectControllers, lane, judgement, streak, points);
}

void TapScoreCenterController::Show(const Rewards& effects, int lane, Judgement judgement, int streak,
                                    int points) {
  for (auto& effect : effects)
    if (effect && effect->Lane() == lane) return effect->Show(judgement, streak, points);
}

}  // namespace quorvel
