// On the screen from which the player enters the game: whether there is a newer version, which may be needed.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class GameVersionController : public Component {
 public:
  void onUpdate();           // to the store
  void GoToTrainingScene();  // to the songs that one practises, which need no server

 private:
  void Started() override;
  Routine AskForNewer();
  Routine GoToTraining();

  // Shown as the server answers, each where the screen has it.
  Ref<Object> updatePopup, txtEnterGame, offlinePopup;
  std::string storeUrl;

  FIELDS(GameVersionController, Component, updatePopup, txtEnterGame, offlinePopup)
};

}  // namespace quorvel
