// One thing in a list that the player chooses from: its picture and name, and how it stands with the player.
#pragma once
#include "content/custom_object_resource.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"

namespace quorvel {

class CharacterSelectCell : public Component {
 public:
  void Show(const CustomObjectResource& look);
  void UpdateStatus(bool isLocked, bool isPreviewed, bool isInUse);
  void OnClick();

 private:
  Ref<Image> image, background;
  Ref<Label> txtName;
  Ref<Object> gLock, gSelect, gInUse;
  std::string characterModel;  // which one it shows

  FIELDS(CharacterSelectCell, Component, image, background, txtName, gLock, gSelect, gInUse)
};

}  // namespace quorvel
