#include "play/scroll_speed.h"

#include <algorithm>
#include <cmath>

namespace quorvel {

bool ScrollSpeed::IsSpeed(float speed) { return std::isfinite(speed) && speed > 0; }

bool ScrollSpeed::Set(float speed) {
  if (!IsSpeed(speed)) return false;
  boxSpeed = speed;
  isScrollSpeedChanging = false;
  return true;
}

void ScrollSpeed::Change(float to, float seconds, double now) {
  if (!IsSpeed(to)) return;
  isScrollSpeedChanging = true;
  scrollSpeedFrom = boxSpeed;
  scrollSpeedTo = to;
  scrollSpeedChangeStart = now;
  scrollSpeedChangeDuration = seconds;
}

bool ScrollSpeed::Advance(double now) {
  if (!isScrollSpeedChanging) return false;
  float passed = float(now - scrollSpeedChangeStart);
  if (passed >= scrollSpeedChangeDuration) return Set(scrollSpeedTo);
  float part = std::clamp(passed / scrollSpeedChangeDuration, 0.f, 1.f);
  boxSpeed = scrollSpeedFrom + part * (scrollSpeedTo - scrollSpeedFrom);
  return true;
}

}  // namespace quorvel
