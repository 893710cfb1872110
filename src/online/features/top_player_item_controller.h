// A row of the board of trophies: one of the best players.
#pragma once
#include "online/client/application_server.h"
#include "online/features/player_frame_border_ui.h"

namespace engine {
class Label;
}

namespace quorvel {

class TopPlayerItemController : public Component {
 public:
  void Show(const TopPlayer& player);

 private:
  Ref<Label> playerName, totalTrophy;
  Ref<Image> avatar;  // may be missing
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;

  FIELDS(TopPlayerItemController, Component, playerName, totalTrophy, avatar, playerFrameBorderUI)
};

}  // namespace quorvel
