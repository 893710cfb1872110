// Most songs of tests are names only. While this lives, they begin without stage, chart or music.
#pragma once
#include "ui/scenes/scene_controller.h"

namespace quorvel {

class NamesAreSongs {
  static Answer<bool> Yes() { co_return true; }
  std::shared_ptr<const void> answer_ = SceneController::CanBeSung.Answer([](const Play&) { return Yes(); });
};

}  // namespace quorvel
