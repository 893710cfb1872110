// The performance points of a won song, and the rankings or the event that they count in.
#pragma once
#include "online/client/player_pp_system.h"

namespace quorvel {

class GameController;
struct PlayOutcome;

class SongPoints {
 public:
  explicit SongPoints(GameController& game) : game_(game) {}

  PlayerPPSystem playerPPSystem;
  void Report(PlayOutcome& outcome);  // which gets the points, or is told why there are none

 private:
  bool IsRanked() const;
  int Count();
  std::string Hindrance() const;  // translated; empty: it counts
  int CalculateMaxPP() const;

  GameController& game_;
};

}  // namespace quorvel
