/*
 * Asks for the player's name, checks its length and stores it. SaveName stores first, then fires
 * ChangePlayerNameEvent and closes last, so both listeners and onClose find the new name in
 * MainStorage.
 */
#include "online/features/player_name_popup.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "engine/objects/read_text.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(PlayerNamePopup, SaveName, TellWhatFits)

void PlayerNamePopup::Open(std::function<void()> onClose) {
  const auto popup = Screens::Open<PlayerNamePopup>("player-name");
  if (popup && onClose) popup->onClose.Add(*popup, std::move(onClose));
}

void PlayerNamePopup::Show(const std::string&) {
  nameField->spelling = TextUtils::RemoveDiacritics;
  nameField->Set(MainStorage::HasPlayerName() ? MainStorage::GetPlayerName() : "", false);
}

// Once for all letters of a word.
void PlayerNamePopup::TellWhatFits() {
  if (std::exchange(isTelling_, true)) return;
  // The popup may be gone when the toast ends, so the callback holds a Ref and tests it before it
  // clears the flag.
  ToastManager::Instance().showToast(Translated("4 to 15 letters"), false, [me = Ref<PlayerNamePopup>(this)] {
    if (me) me->isTelling_ = false;
  });
}

void PlayerNamePopup::SaveName() {
  const std::string name(Trimmed(nameField->Text()));
  const std::size_t shortest = 4;
  // Counted after trimming: "Al " has 2, so nothing is stored and the screen stays open.
  if (name.size() < shortest) return ToastTranslated("Player name must be from 4 to 15 characters long");
  MainStorage::SetPlayerName(name);
  ChangePlayerNameEvent(name);
  Close();  // for what follows, the name is known
}

}  // namespace quorvel
