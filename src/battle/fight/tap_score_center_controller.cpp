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

// The window may have another shape, and the player may have moved the line.
void TapScoreCenterController::StandOverLine(Component& effect, int lane, bool isFoe) const {
  const auto game = LaneGameController::THIS;
  const Ref<Board> board = game ? game->lanes.BoardOf(isFoe) : nullptr;
  if (!board || !game->mainCamera) return;
  const Vec2 target = game->mainCamera->WorldToScreen({board->LaneX(lane), board->tapY});
  effect.Owner().position = Vec3(FromScreen(*effect.Owner().Parent(), target) + Vec2(0, overLine));
}

void TapScoreCenterController::ShowScoreEffect(int value, int lane) const {
  for (auto& effect : tapScoreControllers) {
    if (!effect || effect->lane != lane) continue;
    StandOverLine(*effect, lane, false);
    return effect->Show(value);
  }
}

void TapScoreCenterController::Show(bool isFoe, int lane, Judgement judgement, int streak, int points) const {
  for (auto& effect : isFoe ? foeRewardScoreEffectControllers : playerRewardScoreEffectControllers) {
    if (!effect || effect->Lane() != lane) continue;
    StandOverLine(*effect, lane, isFoe);
    return effect->Show(judgement, streak, points);
  }
}

}  // namespace quorvel
