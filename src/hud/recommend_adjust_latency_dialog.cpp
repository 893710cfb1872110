/*
 * Answers yes by opening the latency settings and swapping both answers for a button to continue,
 * or by ending the dialogue if they do not open.
 */
#include "hud/recommend_adjust_latency_dialog.h"

#include "hud/dialog.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(RecommendAdjustLatencyDialog, OnClickYes)

void RecommendAdjustLatencyDialog::OnClickYes() {
  auto dialog = Owner().Get<Dialog>();
  if (!Screens::Open("settings", "latency")) return dialog->End();
  dialog->GoOnInSilence();
  for (auto& answer : {buttonYes, buttonNo}) answer->SetActive(false);
  buttonContinue->SetActive(true);
}

}  // namespace quorvel
