/*
 * Sets the character-test mode before it fires the event that fills the list, so listeners already
 * find that mode; going back quits event mode before loading the mode selection.
 */
#include "ui/scenes/select_character_controller.h"

#include "catalogue/level_controller.h"
#include "ui/popups/scene_loading.h"

namespace quorvel {

REGISTER(SelectCharacterController, OnBackButtonClick)

void SelectCharacterController::Started() {
  SceneController::Started();
  LevelController::ins->SetGameMode(GameMode::CharacterTest);
  SceneLoading::Instance().EndLoading();
  onLoadList();
}

void SelectCharacterController::OnBackButtonClick() {
  LevelController::ins->QuitEventMode();
  LoadScene(SCENE_MODE_SELECT);
}

}  // namespace quorvel
