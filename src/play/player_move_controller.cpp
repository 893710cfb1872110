#include "play/player_move_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(PlayerMoveController)

void PlayerMoveController::Frame() {
  if (!canMove || !inputControl || !target || !boundaryTransform1 || !boundaryTransform2) return;
  const Vec2 pushed = inputControl->Pushed();
  const float longer = std::max(std::abs(pushed.x), std::abs(pushed.y));
  if (longer == 0) return;
  const Vec3 here = target->WorldPlacement().Origin();
  const Vec3 from = boundaryTransform1->WorldPlacement().Origin(),
             to = boundaryTransform2->WorldPlacement().Origin();
  const Vec2 way = pushed * (moveSpeed * 60 * Time().step / longer);
  const Vec2 there{std::clamp(here.x + way.x, from.x, std::max(from.x, to.x)),
                   std::clamp(here.y + way.y, from.y, std::max(from.y, to.y))};
  const Vec2 inParent = target->Parent()->WorldPlacement().Inverse()(there);
  target->position.x = inParent.x;
  target->position.y = inParent.y;
}

}  // namespace quorvel
