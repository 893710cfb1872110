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

// So far to the left and right it goes.
constexpr float edge = 5;

// How much of the way is left after each sixtieth of a second. A finger leads the ball itself. A key only
// says where to, and whoever presses it late lands beside the middle.
constexpr float leftByFinger = 0.6f, leftByKey = 0.77f;

// Closes in on where hands want it.
inline float Steered(float x, float wanted, float seconds, float left = leftByFinger) {
  return std::clamp(wanted + (x - wanted) * std::pow(left, seconds * 60), -edge, edge);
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
