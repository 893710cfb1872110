// What interrupts players: a newer game, the question whether to leave, a warning.
#pragma once
#include "core/quorvel.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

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

// The screen "warning" says what it was opened with.
class ApplicationWarningController : public Page {
 public:
  void Show(const std::string& message) override;

 private:
  Ref<Label> txtMessage;

  FIELDS(ApplicationWarningController, Page, txtMessage)
};

}  // namespace quorvel
