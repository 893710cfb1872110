// A public counter of taps, with a number for each thing and day.
#pragma once
#include <string>

namespace quorvel {

struct HitCounter {
  static void Count(const std::string& what);  // nobody waits for it
};

}  // namespace quorvel
