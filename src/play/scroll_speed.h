// How fast notes scroll, in units of the world a second, and how that changes during a song.
#pragma once
#include "core/quorvel.h"

namespace quorvel {

struct ScrollSpeed {
  float boxSpeed = 0;
  float baseBoxSpeed = 1;  // that of rate 1

  // An eased change that runs.
  bool isScrollSpeedChanging = false;
  float scrollSpeedFrom = 0, scrollSpeedTo = 0;
  double scrollSpeedChangeStart = 0;  // game time
  float scrollSpeedChangeDuration = 0;

  static bool IsSpeed(float speed);  // notes can move with it and arrive

  // Both ignore what is no speed. A change replaces one that runs and begins at the present speed.
  bool Set(float speed);
  void Change(float to, float seconds, double now);
  bool Advance(double now);  // true when the speed is another one now

  float Rate() const { return ToOneDecimal(boxSpeed / baseBoxSpeed); }  // as it is shown
  static float ToOneDecimal(float value) { return float(int(value * 10)) / 10; }
};

}  // namespace quorvel
