/*
 * Takes mode, difficulty and swapped side from the LevelController, or gives nothing while there
 * is none.
 */
#include "next_play.h"

#include "catalogue/level_controller.h"

namespace quorvel {

std::optional<NextPlay> PlayOfLevelController() {
  auto levels = LevelController::ins;
  if (!levels) return std::nullopt;
  return NextPlay{levels->gameMode, levels->gameDifficultMode, levels->isSwapCharacter};
}

}  // namespace quorvel
