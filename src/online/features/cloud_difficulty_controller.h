// How hard a shared song can be sung: whoever made it decides, and the player chooses.
#pragma once
#include "core/difficulty.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class CloudDifficultyItemController : public Component {
 public:
  void Select() { Mark(true); }
  void UnSelect() { Mark(false); }
  void OnSelectedCallback() { OnSelectedDifficultyEvent(DifficultMode); }

  Event<Difficulty> OnSelectedDifficultyEvent;
  Difficulty DifficultMode = Difficulty::normal;
  bool IsSelected = false;

 private:
  void Mark(bool selected);

  Ref<Label> txtName;
  Ref<Object> enable;  // lies below the chosen one

  FIELDS(CloudDifficultyItemController, Component, DifficultMode, txtName, enable)
};

class CloudDifficultyController : public Component {
 public:
  // Without a choice: normal if there is one, else the easiest.
  void Show(const std::vector<Difficulty>& difficulties, std::optional<Difficulty> chosen);
  void SelectDifficulty(Difficulty difficulty);
  Difficulty SelectedDifficulty() const;

  Event<Difficulty> onChosen;  // by the player

 private:
  void Created() override;

  std::vector<Ref<CloudDifficultyItemController>> items;

  FIELDS(CloudDifficultyController, Component, items)
};

}  // namespace quorvel
