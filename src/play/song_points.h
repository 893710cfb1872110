// The performance points of a won song, and the rankings or the event that they count in.
#pragma once
#include "online/client/player_pp_system.h"

namespace quorvel {

class GameController;

class SongPoints {
 public:
  explicit SongPoints(GameController& game) : game_(game) {}

  PlayerPPSystem playerPPSystem;
  int Report();  // gives the points, or 0 for a song that does not count

 private:
  bool Counts() const;
  int CalculateMaxPP() const;

  GameController& game_;
};

}  // namespace quorvel
