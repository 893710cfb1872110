// To another time of a running song. Notes, music and the chart's events stay together.
#pragma once
#include <vector>

#include "core/modes.h"
#include "core/quorvel.h"

namespace quorvel {

class GameController;
class TimeMusicTrigger;

class Seeking {
 public:
  explicit Seeking(GameController& game) : game_(game) {}

  void SeekToTime(float newTime);  // forth or back: notes after it come again
  void SkipTime(float seconds);    // forth; the notes between count as neither hit nor missed

  // ---- for developers ----
  static void DebugSkipTimeStatic(float seconds);  // in the song that is being sung, if any
  void DebugSkipTime(float seconds);               // also ends videos
  void DebugSkipToNextEvent();
  void DebugGameOver();
  void DebugNextGame(int index);       // another song of the list
  void DebugSwapCharacter();           // the player sings the other side from now on
  void ToggleTestGroupNoteStatus() {}  // notes have no groups to test any more
  void DebugFreePlayGame() { PlayAs(GameMode::FreePlay); }
  void DebugNoteUpGame() { PlayAs(GameMode::FreePlayNoteUp); }
  void DebugTwoVimmerGame() { PlayAs(GameMode::TwoVimmer); }
  void DebugLandscapeGame() { PlayAs(GameMode::FreePlayLandscape); }
  void DebugShootingGame() { PlayAs(GameMode::FreePlayShottingGame); }

 private:
  void Arrive(float newTime);
  std::vector<Ref<TimeMusicTrigger>> Triggers() const;  // of the stage, the earliest first
  void PlayAs(GameMode mode);                           // the same song once more

  GameController& game_;
};

}  // namespace quorvel
