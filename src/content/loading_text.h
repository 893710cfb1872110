// What downloads and long loads tell the player. Whoever covers the screen meanwhile shows it there.
#pragma once
#include "core/asks.h"

namespace quorvel {

struct LoadingText {
  static inline Asks<void(const std::string& text)> Show{"LoadingText::Show"};
  static inline Asks<void()> End{"LoadingText::End"};  // takes the cover away: there is nothing to wait for
};

}  // namespace quorvel
