// The card of a player, over whichever screen names one.
//
//   PlayerStatisticsCanvasManager::Open(player.playerId, player.name, player.frameId, player.avatarId);
#pragma once
#include "online/features/player_frame_border_ui.h"

namespace engine {
class Label;
}

namespace quorvel {

// Who it is. What the player has sung is to follow with the records of a server.
class PlayerStatisticsUI : public Component {
 public:
  void Open(const std::string& playerId, const std::string& name, const std::string& frameId);
  void ShowAvatar(const std::string& playerId, const PicturePtr& avatar);  // which may come late

 private:
  Ref<Label> playerNameTxt;
  Ref<Image> playerAvatarImg;
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;

  std::string playerId;

  FIELDS(PlayerStatisticsUI, Component, playerNameTxt, playerAvatarImg, playerFrameBorderUI)
};

struct PlayerStatisticsCanvasManager {
  static void Open(const std::string& playerId, const std::string& userName, const std::string& frameId,
                   const std::string& avatarId);
};

}  // namespace quorvel
