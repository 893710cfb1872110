/*
 * Slides an object to a lane of the player's board or to another object, along chosen axes only; a
 * new call replaces the slide under way.
 */
#include "lanes/move_to_lane.h"

#include "engine/motion/tween.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"

namespace quorvel {

REGISTER(MoveToLane, MoveToLaneX)

void MoveToLane::MoveToLaneX(int lane) {
  auto game = LaneGameController::THIS;
  if (!game) return;
  const Ref<Board> board = game->lanes.BoardOf(false);
  if (board && lane >= 0 && lane < std::ssize(board->lanes)) MoveToTarget(board->lanes[std::size_t(lane)]);
}

void MoveToLane::MoveToTarget(const Ref<Object>& target) {
  if (!target) return;
  const Vec3 here = Owner().WorldPlacement().Origin(), there = target->WorldPlacement().Origin();
  // An axis that is not chosen keeps its place: from (0, 2) towards (3, -1), the default leads to
  // (3, 2) in the world, which is then turned into the parent's space.
  const Vec2 to{isMoved.x > 0 ? there.x : here.x, isMoved.y > 0 ? there.y : here.y};
  const Vec2 inParent = Owner().Parent()->WorldPlacement().Inverse()(to);
  const float depth = Owner().position.z + (isMoved.z > 0 ? there.z - here.z : 0);
  Tweens::Stop(this);
  MoveTo(this, {inParent.x, inParent.y, depth}, timeMove).With(ease);
}

}  // namespace quorvel
