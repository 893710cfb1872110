// A row of buttons in a song, for developers: each leads to another song, another way to play it, or another
// time of it.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/input_field.h"

namespace quorvel {

class InGameDebugController : public Component {
 public:
  void DebugFreePlayGame();
  void DebugNoteUpGame();
  void DebugTwoVimmerGame();
  void DebugLandscapeGame();
  void DebugShootingGame();
  void DebugNextGame();  // that of the number in the field
  void DebugEndGame();
  void DebugGameOver();
  void DebugSwapCharacter();
  void DebugChangeCharacter();
  void DebugSkipTime(int seconds);
  void DebugSkipToNextEvent();

 private:
  void Started() override;

  Ref<InputField> inputFieldNextGameIndex;

  FIELDS(InGameDebugController, Component, inputFieldNextGameIndex)
};

// Marks what is added to a song's screen for developers only.
class InGameDebugAddToScreen : public Component {
  FIELDS(InGameDebugAddToScreen, Component)
};

}  // namespace quorvel
