/*
 * Keeps the effects for points over the lanes of both sides and starts them on request. The
 * effects exist beforehand: a hit or a miss picks the one with its lane number and plays it. Their
 * places are set anew in each LateFrame, apart from the playing.
 */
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
  // A negative number brings its own sign: 5 becomes "+5", -1 stays "-1".
  txtScore->SetText(Format(value > 0 ? "+{0}" : "{0}", value));
  animator->Play("TapScoreAnimation");
}

// The window may change its shape meanwhile, and the player may have moved the line.
void TapScoreCenterController::LateFrame() {
  // Mistakes are placed over the player's board, like the player's rewards.
  for (auto& effect : tapScoreControllers) StandOverLine(effect, false);
  for (auto& effect : playerRewardScoreEffectControllers) StandOverLine(effect, false);
  for (auto& effect : foeRewardScoreEffectControllers) StandOverLine(effect, true);
}

template <class Effect>
void TapScoreCenterController::StandOverLine(const Ref<Effect>& effect, bool isFoe) const {
  const auto game = LaneGameController::THIS;
  const Ref<Board> board = game ? game->lanes.BoardOf(isFoe) : nullptr;
  if (!effect || !board || !game->mainCamera) return;
  // From the world to the screen, then into the space of the effect's parent. The distance is
  // added last, so it counts in the parent's units and not in the world's.
  const Vec2 target = game->mainCamera->WorldToScreen({board->LaneX(effect->Lane()), board->tapY});
  effect->Owner().position = Vec3(FromScreen(*effect->Owner().Parent(), target) + Vec2(0, overLine));
}

void TapScoreCenterController::ShowScoreEffect(int value, int lane) const {
  // Stops at the first effect of that lane; a lane without one shows nothing.
  for (auto& effect : tapScoreControllers)
    if (effect && effect->Lane() == lane) return effect->Show(value);
}

void TapScoreCenterController::Show(const Rewards& effects, int lane, Judgement judgement, int streak,
                                    int points) {
  for (auto& effect : effects)
    if (effect && effect->Lane() == lane) return effect->Show(judgement, streak, points);
}

}  // namespace quorvel
