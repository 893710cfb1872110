#include "online/features/cloud_difficulty_controller.h"

#include <algorithm>

#include "engine/draw/label.h"

namespace quorvel {

REGISTER(CloudDifficultyItemController, OnSelectedCallback)
REGISTER(CloudDifficultyController)

void CloudDifficultyItemController::Mark(bool selected) {
  IsSelected = selected;
  enable->SetActive(selected);
  txtName->color.a = selected ? 1 : 0.5f;
}

void CloudDifficultyController::Created() {
  for (auto& item : items)
    item->OnSelectedDifficultyEvent.Add(this, [this](Difficulty difficulty) {
      SelectDifficulty(difficulty);
      onChosen(difficulty);
    });
}

void CloudDifficultyController::Show(const std::vector<Difficulty>& difficulties,
                                     std::optional<Difficulty> chosen) {
  const auto isOffered = [&](Difficulty each) {
    return std::ranges::find(difficulties, each) != difficulties.end();
  };
  for (auto& item : items) item->Owner().SetActive(isOffered(item->DifficultMode));
  if (difficulties.empty()) return;
  SelectDifficulty(chosen                          ? *chosen
                   : isOffered(Difficulty::normal) ? Difficulty::normal
                                                   : difficulties.front());
}

void CloudDifficultyController::SelectDifficulty(Difficulty difficulty) {
  for (auto& item : items) item->DifficultMode == difficulty ? item->Select() : item->UnSelect();
}

Difficulty CloudDifficultyController::SelectedDifficulty() const {
  const auto selected = std::ranges::find_if(items, [](auto& item) { return item->IsSelected; });
  return selected == items.end() ? Difficulty::normal : (*selected)->DifficultMode;
}

}  // namespace quorvel
