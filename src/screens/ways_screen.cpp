/*
 * Fills the page with one card for each way on offer. A card keeps its way and asks again on each
 * tap whether it is locked, then either explains what opens it or hands it to
 * ModeSelectController.
 */
#include "screens/ways_screen.h"

#include "core/texts/text_translator.h"
#include "engine/widgets/late_picture.h"
#include "screens/mode_select_controller.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

REGISTER(WayCard, Open)
REGISTER(WaysScreen)

void WayCard::Show(const WayToPlay& way) {
  // Kept as a pointer, so the way must outlive the card; those from WaysToPlay() stay for the
  // whole run.
  way_ = &way;
  Owner().name = way.title;
  title->SetText(Translated(way.title));
  about->SetText(Translated(way.about));
  if (picture) LatePicture::Show(*picture, "ui/ways/" + std::string(way.picture));
  if (lock) lock->SetActive(way.IsLocked());
}

void WayCard::Open() {
  if (way_->IsLocked()) return TellWhatOpensIt();
  ModeSelectController::ins->ChooseWay(*way_);
}

void WayCard::TellWhatOpensIt() const {
  const std::string how = Translated("Clear {0} in STORY MODE to unlock.", way_->RequiredWeekName());
  CommonPopup::ins().Show("", Translated(way_->about) + "\n\n<color=#1AA200>" + how + "</color>",
                          {{Translated("OK"), {}}}, true);
}

void WaysScreen::Enabled() {
  for (const WayToPlay& way : WaysToPlay()) {
    if (!way.IsOffered()) continue;
    // Compared by address: the front way fills the card that the page already has, the others get
    // copies of the template.
    const bool isFirst = &way == &WaysToPlay().front();
    const Ref<WayCard> card = isFirst ? first : Object::Copy(*cardTemplate, list.Get()).Get<WayCard>();
    card->Owner().SetActive(true);
    card->Show(way);
  }
}

}  // namespace quorvel
