// Who plays here, in the menu: the player's picture, which leads to others, and the name, which can be
// changed.
#pragma once
#include "online/features/player_frame_border_ui.h"

namespace engine {
class Label;
}

namespace quorvel {

class PlayerNameButtonController : public Component {
 public:
  void OnPlayerNameEdittingButtonClicked();
  void OpenSelectPlayerAvatarPopup();

 private:
  void Started() override;
  void UpdateNameLabel();
  void UpdateAvatar();

  Ref<Label> playerName;
  // ---- may be missing ----
  Ref<Image> playerAvatarImg;
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;
  Ref<Object> editPlayerNameButton;  // in the menu only

  FIELDS(PlayerNameButtonController, Component, playerName, playerAvatarImg, playerFrameBorderUI,
         editPlayerNameButton)
};

}  // namespace quorvel
