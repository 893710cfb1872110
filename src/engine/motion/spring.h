// A weight on a spring. It answers the same at 30 and at 240 frames a second, and never blows up: each step
// is the exact solution for a target that moves steadily during the frame.
#pragma once
#include <cmath>

namespace engine {

struct Spring {
  float value = 0, speed = 0;

  void Rest(float at) { *this = {at, 0}; }
  void Follow(float from, float to, float seconds, float stiffness, float damping) {
    if (seconds <= 0 || stiffness <= 0) return;
    // Behind a steady target the weight lags by a constant length; what is left swings freely.
    float targetSpeed = (to - from) / seconds, lag = targetSpeed * damping / stiffness;
    float x = value - (from - lag), v = speed - targetSpeed;
    float decay = damping / 2, shrink = std::exp(-decay * seconds);
    float square = stiffness - decay * decay;  // above 0 it swings, below it creeps
    float c = 1, s = seconds;                  // cosine, and sine through the frequency
    if (square > 1e-4f) {
      float frequency = std::sqrt(square);
      c = std::cos(frequency * seconds);
      s = std::sin(frequency * seconds) / frequency;
    } else if (square < -1e-4f) {
      float rate = std::sqrt(-square);
      c = std::cosh(rate * seconds);
      s = std::sinh(rate * seconds) / rate;
    }
    value = to - lag + shrink * (x * c + (v + decay * x) * s);
    speed = targetSpeed + shrink * (v * c - (stiffness * x + decay * v) * s);
  }
};

}  // namespace engine
