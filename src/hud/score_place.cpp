#include "hud/score_place.h"

#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/rect_transform.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "play/song_view.h"

namespace quorvel {

REGISTER(ScorePlace)

void ScorePlace::Created() { foot_ = Owner().position; }

bool ScorePlace::CoversTargets() const {
  const auto game = LaneGameController::THIS;
  const Ref<Board> board = game ? game->lanes.BoardOf(false) : nullptr;
  if (!board || !game->mainCamera) return false;
  const Ref<Object>& targets = board->tapArea ? board->tapArea : board->line;
  if (Tweens::Running(targets)) return isAbove_;  // they only slide to their place
  constexpr float halfTarget = 0.6f, halfLine = 40;
  const Object& hud = *Owner().Parent();
  const Rect area = hud.Anchored() ? hud.Anchored()->Area() : Rect();
  const float top = ToScreen(hud, {0, area.y + foot_.y + halfLine}).y;
  return game->mainCamera->WorldToScreen({0, board->tapY - halfTarget}).y < top;
}

void ScorePlace::Frame() {
  const auto game = LaneGameController::THIS;
  if (game && game->view.isWide) return void(isAbove_ = false);  // it has the foot for itself
  if (isAbove_ == CoversTargets()) return;
  isAbove_ = !isAbove_;
  const auto place = Owner().Get<RectTransform>();
  place->anchorMin.y = place->anchorMax.y = isAbove_ ? 1 : 0;
  Owner().position = isAbove_ ? Vec3(above) : foot_;
  Owner().scale = isAbove_ ? Vec2(size, size) : Vec2(1, 1);
}

}  // namespace quorvel
