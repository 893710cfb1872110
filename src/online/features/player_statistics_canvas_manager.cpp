#include "online/features/player_statistics_canvas_manager.h"

#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(PlayerStatisticsUI)

void PlayerStatisticsUI::Open(const std::string& id, const std::string& name, const std::string& frameId) {
  playerId = id;
  playerNameTxt->SetText(name);
  playerFrameBorderUI->SetFrame(frameId);
  playerAvatarImg->Owner().SetActive(false);
}

void PlayerStatisticsUI::ShowAvatar(const std::string& of, const PicturePtr& avatar) {
  if (of != playerId) return;
  playerAvatarImg->picture = avatar;
  playerAvatarImg->Owner().SetActive(bool(avatar));
}

void PlayerStatisticsCanvasManager::Open(const std::string& playerId, const std::string& userName,
                                         const std::string& frameId, const std::string& avatarId) {
  auto card = Screens::Open<PlayerStatisticsUI>("player");
  card->Open(playerId, userName, frameId);
  PlayerInfoController::GetAvatarIcon(avatarId, [card, playerId](const PicturePtr& avatar) {
    if (card) card->ShowAvatar(playerId, avatar);
  });
}

}  // namespace quorvel
