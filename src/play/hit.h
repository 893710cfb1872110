// What hands do on the lanes, and what becomes of it.
#pragma once
#include "engine/input/input.h"
#include "lanes/board.h"
#include "play/judgement.h"

namespace quorvel {

// A finger, a key or a button of a pad on a lane.
struct Press {
  static constexpr int noFinger = -1;

  Ref<Board> board;
  int lane = -1;
  int finger = noFinger;  // keys and buttons have none
  Phase phase = Phase::began;
  Vec2 at{};           // in the world; a key stands on its target
  float songTime = 0;  // where the song was in that very moment, however late the frame that hears of it
};

// It runs one way: judged, counted, felt in health, sung, shown, told. A long note gives two of them: it is
// judged when it is taken, and paid by its length when it ends.
struct Hit {
  enum Kind { taken, ended, missed, wrongPress } kind = taken;
  Ref<Board> board;
  int lane = 0;
  Ref<BoxBase> note;        // none for a wrong press
  bool isOpponent = false;  // whose it is
  float songTime = 0;
  float late = 0;  // seconds; below 0: too early
  Judgement judgement{};
  int pieces = 1, held = 0;  // of a long note: how many it consists of, and how many of them were sung
  int score = 0;             // that it brings
  int damage = 0;            // that it does, unless something protects the player
};

}  // namespace quorvel
