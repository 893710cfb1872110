#include "hud/telling.h"

#include <algorithm>

#include "core/quorvel.h"
#include "engine/input/input.h"
#include "engine/objects/clock.h"

namespace quorvel {

void Telling::Begin() {
  until_ = Time().now;
  isHurried_ = false;
}

Wait Telling::Pause(float seconds) {
  until_ += seconds;
  return Until([this] { return isHurried_ || Time().now >= until_; });
}

bool Telling::HearsTap() {
  if (isHurried_) return false;
  isHurried_ = std::ranges::any_of(Input::The().Touches(),
                                   [](const Touch& touch) { return touch.phase == Phase::began; });
  return isHurried_;
}

}  // namespace quorvel
