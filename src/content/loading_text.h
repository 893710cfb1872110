// What downloads and long loads tell the player. Whoever covers the screen meanwhile shows it there, and
// alone knows when there is nothing left to wait for.
#pragma once
#include "core/asks.h"

namespace quorvel {

struct LoadingText {
  static inline Asks<void(const std::string& text)> Show{"LoadingText::Show"};
};

}  // namespace quorvel
