// The numbers of the way to play in which a ball hops along a song. Lengths are units of the road.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/shapes.h"

namespace quorvel::TilesHop {

// How far the next platform may lie to the side, by the seconds that the ball has to get there.
struct DNBChangeLaneConfig {
  int exp_from = 0, exp_to = 9999999;  // of players with so much experience
  float time_change_4_lane = 1.5f, time_change_3_lane = 0.9f, time_change_2_lane = 0.4f;
  float time_change_1_lane = 0.1f;  // sooner than any platform follows: the next lane can always be reached
};

struct TilesHopTuning {
  static constexpr float baseBallSpeed = 15;  // units a second, before what chart, difficulty and boosts add

  // How far from a platform's middle the ball may land.
  static constexpr float perfectDistance = 0.6f, goodDistance = 0.8f, coolDistance = 1.2f;

  static constexpr float minPlatformGap = 0.15f;  // seconds; a note that follows sooner gets no platform
  static constexpr float cloneNoteStep = 0.2f;    // seconds of each piece of a long note

  // Platforms that sway: with so many seconds of rest around them, and ever more likely.
  static constexpr float movingMinGapAfter = 0.5f, movingMinGapBefore = 0.5f;
  static constexpr int movingChanceStep = 30;  // percent

  static constexpr DNBChangeLaneConfig laneChangeConfigs[] = {{0, 9999999, 0.8f, 0.6f, 0.15f, 0.1f}};

  // By day and night: teal, violet, blue and red.
  static constexpr Color themeColors[] = {{33 / 255.f, 111 / 255.f, 106 / 255.f},
                                          {93 / 255.f, 35 / 255.f, 222 / 255.f},
                                          {4 / 255.f, 64 / 255.f, 1},
                                          {179 / 255.f, 39 / 255.f, 57 / 255.f}};
};

}  // namespace quorvel::TilesHop
