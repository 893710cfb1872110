// The scene in which a character is chosen to try it out.
#pragma once
#include "ui/scenes/scene_controller.h"

namespace quorvel {

class SelectCharacterController : public SceneController {
 public:
  void OnBackButtonClick();

 private:
  void Started() override;

  Event<> onLoadList;  // fills the scene's list of characters

  FIELDS(SelectCharacterController, SceneController, onLoadList)
};

}  // namespace quorvel
