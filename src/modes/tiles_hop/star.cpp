#include "modes/tiles_hop/star.h"

namespace quorvel::TilesHop {

REGISTER(Star)

// However long the frame: the ball takes whatever lay on its way.
void Star::Frame() {
  constexpr float reach = 1;
  const Vec3 at = Owner().position, ball = player->At();
  const float before = std::exchange(before_, ball.y);
  const bool isPassed = before < at.y + reach && ball.y > at.y - reach;
  if (isPassed && std::hypot(ball.x - at.x, ball.z - at.z) < reach) Collect();
}

void Star::Collect() {
  Object& effect = Object::Copy(*collectedEffect, Owner().Parent());
  effect.position = Owner().position;
  effect.layer = Owner().layer;
  const float seconds = 3;
  player->After(seconds, [shown = Ref<Object>(effect)] {
    if (shown) shown->Destroy();
  });
  Owner().Destroy();
}

}  // namespace quorvel::TilesHop
