// The badge of a player wherever battles name one: face, name, level and trophies.
#pragma once
#include "engine/widgets/image.h"
#include "online/client/online_player.h"

namespace engine {
class Label;
}

namespace quorvel {

class PlayerUI : public Component {
 public:
  void UpdateUI(const BaseUser& user, int trophies = -1);  // -1: the user's own
  void UpdateNameColor(const Color& color);

  // ---- the face, by its number among all that the game has ----
  void UpdateAvatar(int number);
  void NextAvatar() { UpdateAvatar(currentAvatarIndex + 1); }
  void PreviousAvatar() { UpdateAvatar(currentAvatarIndex + Count() - 1); }
  int CurrentAvatarId() const { return currentAvatarIndex; }
  bool IsMinAvatar() const { return currentAvatarIndex == 0; }
  bool IsMaxAvatar() const { return currentAvatarIndex == Count() - 1; }

 private:
  static int Count();

  Ref<Label> txtPlayerName, txtPlayerTrophy;
  Ref<Label> txtPlayerLevel;  // may be missing
  Ref<Image> playerAvatar;

  int currentAvatarIndex = 0;

  FIELDS(PlayerUI, Component, txtPlayerName, txtPlayerTrophy, txtPlayerLevel, playerAvatar)
};

}  // namespace quorvel
