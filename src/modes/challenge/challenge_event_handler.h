// Watches over a song that is sung for a challenge: breaks it off when a condition can no longer be met, and
// pays only who has met them all. The controllers of all four ways to play hand on to this.
#pragma once
#include "achievements/challenge.h"

namespace quorvel {

class GameController;

class ChallengeEventHandler {
 public:
  explicit ChallengeEventHandler(GameController& game) : game_(game) {}

  bool Follow();  // after each hit and miss; true: it is broken
  void PrepareResultData(GameResultType outcome);
  int CalculateCoinBonus(GameResultType outcome) const;
  static int GetDefaultSongCoins(Difficulty difficulty);

 private:
  void Break();

  GameController& game_;
  bool isBroken_ = false;
};

}  // namespace quorvel
