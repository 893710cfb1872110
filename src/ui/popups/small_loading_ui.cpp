/*
 * Switches a shared spinner on, with a shade if asked, and turns it by unscaled time, so that it
 * spins even while game time is stopped.
 */
#include "ui/popups/small_loading_ui.h"

namespace quorvel {

REGISTER(SmallLoadingUI, ShowLoading, HideLoading)
REGISTER(LoadingCircle)

void SmallLoadingUI::ShowLoading(bool withBackground) {
  Owner().SetActive(true);
  if (bg) bg->SetActive(withBackground);
}

void LoadingCircle::Frame() { Owner().rotation += rotateSpeed * Time().unscaledStep; }

}  // namespace quorvel
