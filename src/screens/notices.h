// What interrupts players: a newer game, the question whether to leave.
#pragma once
#include "core/quorvel.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// On the screen "update": who has finished the story so far needs a newer game to go on.
class NoticeForceUpdateController : public Component {
 public:
  static bool ShouldShowForceUpdate();
  static bool AreRequiredWeeksComplete();
  void OnUpdateNow();

  FIELDS(NoticeForceUpdateController, Component)
};

// On the screen "exit", by which the back key asks before it ends the game.
class ExitGamePopup : public Component {
 public:
  void Quit();

  FIELDS(ExitGamePopup, Component)
};

}  // namespace quorvel
