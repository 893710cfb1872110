// The badge of a player wherever battles name one: face, name, level and trophies.
#pragma once
#include <optional>

#include "engine/objects/routine.h"
#include "engine/widgets/image.h"
#include "online/client/online_player.h"

namespace engine {
class Label;
}

namespace quorvel {

class PlayerUI : public Component {
 public:
  void UpdateUI(const BaseUser& user, std::optional<int> trophies = {});  // none: as many as they have
  void UpdateNameColor(Color color);

  // ---- the face, by its place among all that the game has ----
  void UpdateAvatar(int number);
  void NextAvatar() { UpdateAvatar(IsMaxAvatar() ? 0 : currentAvatarIndex + 1); }
  void PreviousAvatar();
  bool IsMaxAvatar() const;  // the last one
  bool IsMinAvatar() const { return currentAvatarIndex == 0; }
  int CurrentAvatarId() const { return currentAvatarIndex; }
  static Answer<std::vector<PicturePtr>> LoadFaces();  // all of them, for whoever shows one after the other

 private:
  Ref<Label> txtPlayerName, txtPlayerTrophy;
  Ref<Label> txtPlayerLevel;  // may be missing
  Ref<Image> playerAvatar;

  int currentAvatarIndex = 0;

  FIELDS(PlayerUI, Component, txtPlayerName, txtPlayerTrophy, txtPlayerLevel, playerAvatar)
};

}  // namespace quorvel
