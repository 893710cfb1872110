// What downloads and long loads tell the player. Whoever covers the screen meanwhile shows it there.
#pragma once
#include <functional>
#include <string>

namespace quorvel {

struct LoadingText {
  static inline std::function<void(const std::string& text)> Show = [](const std::string&) {};
  static inline std::function<void()> End = [] {};  // takes the cover away: there is nothing to wait for
};

}  // namespace quorvel
