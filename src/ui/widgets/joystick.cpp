/*
 * A finger's offset from the centre becomes a vector no longer than 1, which also places the
 * handle; a release, a loss or disabling pushes back to zero.
 */
#include "ui/widgets/joystick.h"

#include <algorithm>
#include <cmath>

namespace quorvel {

REGISTER(Joystick)

float Joystick::Reach() const { return std::min(Area().width, Area().height) / 2; }

void Joystick::Move(const Finger& finger) {
  const Rect area = Area();
  const Vec2 middle{area.x + area.width / 2, area.y + area.height / 2};
  const Vec2 way = (finger.at - middle) * (1 / Reach());
  // Inside the circle the divisor stays 1; a way of (3, 4) is divided by 5, giving (0.6, 0.8).
  Push(way * (1 / std::max(1.f, std::hypot(way.x, way.y))));
}

void Joystick::Push(Vec2 to) {
  pushed_ = to;
  if (!handle) return;
  handle->position.x = to.x * Reach();
  handle->position.y = to.y * Reach();
}

}  // namespace quorvel
