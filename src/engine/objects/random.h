// The one source of chance. Seeded once at start, so that a whole run can be repeated.
#pragma once
#include <cstdint>

namespace engine {

class Random {
 public:
  explicit Random(std::uint64_t seed = 1) { Seed(seed); }
  void Seed(std::uint64_t seed);
  std::uint32_t Next();
  int Int(int from, int below);       // from when nothing lies between
  float Float(float from, float to);  // to is never reached
  bool Chance(float part) { return Float(0, 1) < part; }

 private:
  std::uint64_t state_ = 0;
};

Random& Dice();

}  // namespace engine
