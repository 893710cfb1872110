#include "online/features/player_statistics_canvas_manager.h"

#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"
#include "ui/screens.h"

namespace quorvel {

REGISTER(PlayerStatisticsUI)

void PlayerStatisticsUI::Open(const std::string& /*playerId*/, const std::string& name,
                              const std::string& frameId, const PicturePtr& avatar) {
  playerNameTxt->SetText(name);
  playerAvatarImg->picture = avatar;
  playerAvatarImg->Owner().SetActive(bool(avatar));
  playerFrameBorderUI->SetFrame(frameId);
}

void PlayerStatisticsCanvasManager::Open(const std::string& playerId, const std::string& userName,
                                         const std::string& frameId, const std::string& avatarId) {
  auto open = [=](const PicturePtr& avatar) {
    Screens::Open<PlayerStatisticsUI>("player")->Open(playerId, userName, frameId, avatar);
  };
  PlayerInfoController::GetAvatarIcon(avatarId, open, [open] { open(nullptr); });
}

}  // namespace quorvel
