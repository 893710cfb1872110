// To another time of a running song. Notes, music and the chart's events stay together.
#pragma once
#include "core/quorvel.h"

namespace quorvel {

class GameController;

class Seeking {
 public:
  explicit Seeking(GameController& game) : game_(game) {}

  void SeekToTime(float newTime);  // forth or back: notes after it come again
  void SkipTime(float seconds);    // forth; the notes between count as neither hit nor missed

  // ---- for developers ----
  void DebugSkipTime(float seconds);  // also ends videos
  void DebugSkipToNextEvent();
  void DebugGameOver();
  void DebugNextGame(int index);  // another song of the list

 private:
  void Arrive(float newTime);

  GameController& game_;
};

}  // namespace quorvel
