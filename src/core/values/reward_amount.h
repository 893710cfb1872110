// How much somebody earns: an amount times a factor, rounded down. Both can be tuned from afar. Whatever
// stands there, nobody loses by winning.
#pragma once
#include <algorithm>
#include <cmath>
#include <limits>

namespace quorvel {

inline int RewardAmount(float amount, float factor) {
  constexpr double most = std::numeric_limits<int>::max();
  return int(std::clamp(std::floor(double(amount * factor)), 0.0, most));
}

}  // namespace quorvel
