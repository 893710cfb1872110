/*
 * Keeps the shown name, picture and frame in step with the stored values. Started subscribes to
 * changes of name, language and avatar and then fills everything once; after that, each event
 * makes the widget read MainStorage and PlayerData again, whatever the event itself carries. Both
 * click handlers do nothing outside the menu scene.
 */
#include "online/features/player_name_button_controller.h"

#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"
#include "online/features/player_avatars.h"
#include "online/features/player_name_popup.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

REGISTER(PlayerNameButtonController, OnPlayerNameEdittingButtonClicked, OpenSelectPlayerAvatarPopup)

static bool IsInMenu() { return Scenes::ActiveName() == SceneController::SCENE_MODE_SELECT; }

void PlayerNameButtonController::Started() {
  PlayerNamePopup::ChangePlayerNameEvent.Add(*this, [this](auto&) { UpdateNameLabel(); });
  TextTranslator::languageChanged.Add(*this, [this] { UpdateNameLabel(); });
  PlayerAvatars::changed.Add(*this, [this] { UpdateAvatar(); });
  UpdateNameLabel();
  UpdateAvatar();
  if (editPlayerNameButton) editPlayerNameButton->SetActive(IsInMenu());
}

void PlayerNameButtonController::UpdateNameLabel() {
  const std::string name = MainStorage::GetPlayerName();
  // Without a name of the player's own, the stored getter's text goes through the translator,
  // which is why a language change runs this again. A chosen name is shown untranslated.
  playerName->SetText(MainStorage::HasPlayerName() ? name : Translated(name));
}

void PlayerNameButtonController::UpdateAvatar() {
  if (playerAvatarImg)
    PlayerInfoController::GetAvatarIcon(MainStorage::GetPlayerAvatarId(), *playerAvatarImg);
  if (playerFrameBorderUI) playerFrameBorderUI->SetFrame(PlayerData::GetCurrentLocalFrameId());
}

void PlayerNameButtonController::OnPlayerNameEdittingButtonClicked() {
  if (IsInMenu()) PlayerNamePopup::Open();
}

void PlayerNameButtonController::OpenSelectPlayerAvatarPopup() {
  if (IsInMenu()) Screens::Open("player-avatar");
}

}  // namespace quorvel
