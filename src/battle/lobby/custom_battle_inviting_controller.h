// Lies over the buttons of the panel for battles while somebody makes up their mind. It says for whom the
// player waits, and lets them give up.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class CustomBattleInvitingController : public Component {
 public:
  void Show(const std::string& text, std::function<void()> action);  // of its button
  void Hide() { Owner().SetActive(false); }
  void OnPrimaryButtonClicked();

  // ---- nobody is waited for any more ----
  void AllowToRetry() { OfferRetry(true); }
  void DisableToRetry() { OfferRetry(false); }

 private:
  void OfferRetry(bool isOver);

  Ref<Label> txtContent;
  Ref<Object> btnRetry, spinner;  // one of the two shows
  std::function<void()> primaryAction;

  FIELDS(CustomBattleInvitingController, Component, txtContent, btnRetry, spinner)
};

}  // namespace quorvel
