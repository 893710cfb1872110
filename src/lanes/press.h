// A finger, a key or a button of a pad on a lane.
#pragma once
#include "engine/input/input.h"
#include "lanes/board.h"

namespace quorvel {

struct Press {
  static constexpr int noFinger = -1;

  Ref<Board> board;
  int lane = -1;
  int finger = noFinger;  // keys and buttons have none
  Phase phase = Phase::began;
  Vec2 at{};           // in the world; a key stands on its target
  float songTime = 0;  // where the song was in that very moment, however late the frame that hears of it

  bool IsFinger() const { return finger != noFinger; }
};

}  // namespace quorvel
