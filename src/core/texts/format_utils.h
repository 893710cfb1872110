// Times in words, and lists of texts.
#pragma once
#include <string>
#include <vector>

#include "core/quorvel.h"

namespace quorvel {

class FormatUtils {
 public:
  static std::string ToDayHourMinSec(int seconds);  // "1h 2m 5sec", in the player's language
  static std::string ToClock(int seconds);          // "01:05", "1:02:05"; parts that are 0 are left out
  static bool ContainsIgnoreCase(const std::vector<std::string>& list, const std::string& text);
};

}  // namespace quorvel
