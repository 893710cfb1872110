#include "random.h"

#include <cmath>

namespace engine {

void Random::Seed(std::uint64_t seed) {
  state_ = seed + 0x9E3779B97F4A7C15u;  // so that the seeds 0 and 1 do not begin alike
  Next();
}

// PCG XSH-RR: small, fast, and the same on every machine.
std::uint32_t Random::Next() {
  std::uint64_t old = state_;
  state_ = old * 6364136223846793005u + 1442695040888963407u;
  auto mixed = std::uint32_t(((old >> 18) ^ old) >> 27);
  auto turn = std::uint32_t(old >> 59);
  return mixed >> turn | mixed << (-turn & 31);
}

int Random::Int(int from, int below) {
  if (below <= from) return from;
  auto range = std::uint64_t(std::int64_t(below) - from);
  return int(from + std::int64_t(Next() * range >> 32));
}

float Random::Float(float from, float to) {
  float part = float(Next() >> 8) * 0x1p-24f;
  float value = from + (to - from) * part;
  return value == to && from != to ? std::nextafter(to, from) : value;  // rounding may have reached the end
}

Random& Dice() {
  static Random dice;
  return dice;
}

}  // namespace engine
