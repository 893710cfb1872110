#include "selection/songs/select_mode.h"

#include "catalogue/level_controller.h"

namespace quorvel {

REGISTER(SelectMode, NextMode, PreviousMode, OnClickCurrentMode)

void SelectMode::Enabled() {
  if (auto level = LevelController::ins) currentDifficultMode = level->gameDifficultMode;
  UpdateTextDifficultMode();
  if (onValueChanged) onValueChanged();
}

void SelectMode::Step(int by) {
  constexpr int count = int(Difficulty::hell) + 1;
  currentDifficultMode = Difficulty((int(currentDifficultMode) + by + count) % count);
  UpdateTextDifficultMode();
  if (onValueChanged) onValueChanged();
}

void SelectMode::UpdateTextDifficultMode() {
  for (int mode = 0; mode < std::ssize(listDifficultMode); ++mode)
    listDifficultMode[mode]->SetActive(mode == int(currentDifficultMode));
  if (auto level = LevelController::ins) level->gameDifficultMode = currentDifficultMode;
}

}  // namespace quorvel
