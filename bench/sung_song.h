// A song that sings itself.
#pragma once
#include "engine/driver/console.h"
#include "paced_game.h"
#include "play/game_controller.h"
#include "play/play_commands.h"

namespace quorvel {

inline void Sing(const std::string& song) {
  AddPlayCommands();
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // nobody taps through the dialogues
  Console::Run("play " + song);
  do PacedGame().NextFrame();
  while (!GameController::THIS || !GameController::THIS->isPlaying());
  Console::Run("autoplay");
}

}  // namespace quorvel
