#include "online/features/player_statistics_canvas_manager.h"

#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

REGISTER(PlayerStatisticsUI)
REGISTER(PlayerStatisticsCanvasManager)

void PlayerStatisticsUI::Open(const std::string& /*playerId*/, const std::string& name,
                              const std::string& frameId, const PicturePtr& avatar) {
  playerNameTxt->SetText(name);
  playerAvatarImg->picture = avatar;
  playerAvatarImg->Owner().SetActive(bool(avatar));
  playerFrameBorderUI->SetFrame(frameId);
  popup->Show();
}

void PlayerStatisticsCanvasManager::Open(const std::string& playerId, const std::string& userName,
                                         const std::string& frameId, const std::string& avatarId) {
  auto open = [=, this](const PicturePtr& avatar) { Open(playerId, userName, frameId, avatar); };
  PlayerInfoController::GetAvatarIcon(avatarId, open, [open] { open(nullptr); });
}

void PlayerStatisticsCanvasManager::Open(const std::string& playerId, const std::string& userName,
                                         const std::string& frameId, const PicturePtr& avatar) {
  playerStatisticsUI->Open(playerId, userName, frameId, avatar);
}

}  // namespace quorvel
