#include "ui/popups/saving_notice.h"

#include "core/texts/text_translator.h"
#include "engine/store/preferences.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

REGISTER(SavingNotice)

void SavingNotice::Frame() {
  if (Preferences::The().AreKept() || Preferences::The().AreInUse()) return;
  constexpr double calm = 60;  // seconds: a disk that is nearly full takes one value and refuses the next
  if (Time().real - std::exchange(lastTrouble, Time().real) > calm) isTold = false;
  if (!isTold && !CommonPopup::ins().IsShown()) Tell();
}

// A running song waits, as it does when the player looks away.
void SavingNotice::Tell() {
  World::The().AppPaused(true);
  auto goOn = [this] {
    isTold = true;
    CommonPopup::ins().Hide();
    World::The().AppPaused(false);
  };
  CommonPopup::ins().Show(Translated("Careful!"),
                          Translated("Nothing can be saved right now. Is the disk full? Make some room: "
                                     "everything will be saved as soon as it works again."),
                          {{Translated("OK"), goOn}}, false);
}

}  // namespace quorvel
