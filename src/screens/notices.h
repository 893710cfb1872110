// What interrupts players: a newer game, a missing network, the question whether to leave.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

// Who has finished the story so far needs a newer game to go on.
class NoticeForceUpdateController : public Component {
 public:
  static bool ShouldShowForceUpdate();
  static bool AreRequiredWeeksComplete();
  void OnUpdateNow();

 private:
  void Started() override;

  Ref<Object> container;

  FIELDS(NoticeForceUpdateController, Component, container)
};

class NetworkErrorController : public Component {
 public:
  void Show(std::function<void()> retry);
  void Retry();

  Ref<Object> errorPopup;

 private:
  std::function<void()> retryAction;

  FIELDS(NetworkErrorController, Component, errorPopup)
};

// The back key asks before it ends the game.
class ExitGamePopup : public Component {
 public:
  void Show() { gShow->SetActive(true); }
  void Hide() { gShow->SetActive(false); }
  void Quit();

 private:
  Ref<Object> gShow;

  FIELDS(ExitGamePopup, Component, gShow)
};

class ApplicationWarningController : public Component {
 public:
  void Show(const std::string& message);

 private:
  Ref<Label> txtMessage;

  FIELDS(ApplicationWarningController, Component, txtMessage)
};

}  // namespace quorvel
