#include "online/client/player_info_controller.h"

#include "catalogue/level_controller.h"

namespace quorvel {

void PlayerInfoController::GetAvatarIcon(const std::string& avatarId,
                                         std::function<void(const PicturePtr&)> onLoaded,
                                         std::function<void()> onFailed) {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  if (catalogue && !avatarId.starts_with("custom"))
    onLoaded(catalogue->GetCharacterIcon(avatarId).Picture());
  else if (onFailed)
    onFailed();
}

}  // namespace quorvel
