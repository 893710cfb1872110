// The way of the ball from one platform to the next, and how hands steer it. It needs nothing but numbers, so
// that it is the same at every frame rate.
#pragma once
#include <algorithm>
#include <cmath>

#include "catalogue/judgement.h"
#include "engine/objects/shapes.h"
#include "modes/tiles_hop/tuning.h"

namespace quorvel::TilesHop {

struct Hop {
  Vec2 from, to;  // on the road, which runs along y

  float Progress(float y) const {
    return to.y > from.y ? std::clamp((y - from.y) / (to.y - from.y), 0.f, 1.f) : 1;
  }
  float Height(float y, float jumpHeigh) const {
    constexpr float highest = 4;
    const float arc = std::abs(std::cos(Radians(180 * (Progress(y) - 0.5f))));
    return std::min((to - from).Length() * jumpHeigh * arc * 0.1f, highest);
  }
};

// Closes in on where hands want it, by 0.4 of what is left in each sixtieth of a second.
inline float Steered(float x, float wanted, float seconds) {
  constexpr float edge = 5;
  return std::clamp(wanted + (x - wanted) * std::pow(0.6f, seconds * 60), -edge, edge);
}

// So far from the middle of a platform.
inline Judgement JudgeLanding(float distance) {
  using Tuning = TilesHopTuning;
  return distance <= Tuning::perfectDistance ? Judgement::PERFECT
         : distance <= Tuning::goodDistance  ? Judgement::GOOD
         : distance <= Tuning::coolDistance  ? Judgement::COOL
                                             : Judgement::BAD;
}

}  // namespace quorvel::TilesHop
