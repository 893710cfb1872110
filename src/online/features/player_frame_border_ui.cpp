/*
 * Puts the picture that GameAssetsManager has for a frame id on the border image.
 */
#include "online/features/player_frame_border_ui.h"

#include "catalogue/game_assets_manager.h"

namespace quorvel {

REGISTER(PlayerFrameBorderUI, SetActive)

void PlayerFrameBorderUI::SetFrame(const std::string& frameId) {
  borderImage->picture = GameAssetsManager::Instance().GetFrameSprite(frameId);
}

}  // namespace quorvel
