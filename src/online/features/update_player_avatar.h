// On the player's own page: two arrows and a list lead from one picture to the next that the player has.
// Others are opened elsewhere (select_player_avatar_popup.h).
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/drop_down.h"
#include "engine/widgets/image.h"

namespace quorvel {

class NormalPlayerUI : public Component {
 public:
  void UpdateAvatar(int index);
  void Step(int by);  // goes round
  bool HasChoice() const { return avatars.size() > 1; }

 private:
  void Enabled() override;
  void Show();

  Ref<DropDown> dropdownAvatar;
  Ref<Image> imgAvatar;

  std::vector<std::string> avatars;  // in the order of the list

  FIELDS(NormalPlayerUI, Component, dropdownAvatar, imgAvatar)
};

class UpdatePlayerAvatar : public Component {
 public:
  void Show();  // unless there is only one picture

 private:
  void Created() override;

  Ref<Button> nextButton, previousButton;
  Ref<NormalPlayerUI> battlePlayerUI;

  FIELDS(UpdatePlayerAvatar, Component, nextButton, previousButton, battlePlayerUI)
};

}  // namespace quorvel
