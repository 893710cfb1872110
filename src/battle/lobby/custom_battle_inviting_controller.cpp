/*
 * Fills in the text and action of a waiting panel before showing it.
 */
#include "battle/lobby/custom_battle_inviting_controller.h"

namespace quorvel {

REGISTER(CustomBattleInvitingController, OnPrimaryButtonClicked)

void CustomBattleInvitingController::Show(const std::string& text, std::function<void()> action) {
  txtContent->SetText(text);
  primaryAction = std::move(action);
  Owner().SetActive(true);
}

void CustomBattleInvitingController::OnPrimaryButtonClicked() {
  // Runs a copy: an action that calls Show replaces primaryAction while still running. An empty
  // one does nothing.
  if (const auto action = primaryAction) action();  // which may show something else here
}

void CustomBattleInvitingController::OfferRetry(bool isOver) {
  btnRetry->SetActive(isOver);
  spinner->SetActive(!isOver);
}

}  // namespace quorvel
