// The badge of a player wherever battles name one: face, name, level and trophies.
#pragma once
#include "engine/objects/routine.h"
#include "engine/widgets/image.h"
#include "online/client/online_player.h"

namespace engine {
class Label;
}

namespace quorvel {

class PlayerUI : public Component {
 public:
  void UpdateUI(const BaseUser& user);
  static Answer<std::vector<PicturePtr>> LoadFaces();  // all of them, for whoever shows one after the other

 private:
  void UpdateAvatar(int number);  // a face, by its place among all that the game has

  Ref<Label> txtPlayerName, txtPlayerTrophy;
  Ref<Label> txtPlayerLevel;  // may be missing
  Ref<Image> playerAvatar;

  FIELDS(PlayerUI, Component, txtPlayerName, txtPlayerTrophy, txtPlayerLevel, playerAvatar)
};

}  // namespace quorvel
