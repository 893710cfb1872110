#include "engine/sound/device_clock.h"

#include <algorithm>
#include <cmath>

namespace engine {

void DeviceClock::Served(double systemTime, double served, double length) {
  const double error = served - Steady(systemTime);
  if (calls_ == 0 || std::abs(error) > 0.1) {  // the first call, or the device had stalled
    time_ = served;
    speed_ = 1;
    calls_ = 0;
  } else {
    // At first the mean of the few calls so far is the best guess; later single calls hardly count.
    time_ = Steady(systemTime) + error * std::max(0.02, 1.0 / (calls_ + 1));
    speed_ = std::clamp(speed_ + 0.002 * error, 0.99, 1.01);
  }
  systemTime_ = systemTime;
  promised_ = served + length;
  ++calls_;
}

double DeviceClock::At(double systemTime) {
  constexpr double latest = 0.05;  // some devices ask for several blocks at once and then pause that long
  if (calls_ > 0) shown_ = std::max(shown_, std::min(Steady(systemTime), promised_ + latest));
  return shown_;
}

}  // namespace engine
