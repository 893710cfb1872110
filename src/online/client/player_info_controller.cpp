#include "online/client/player_info_controller.h"

#include "catalogue/level_controller.h"
#include "content/image_downloader.h"
#include "core/debug_log.h"
#include "engine/store/files.h"

namespace quorvel {

REGISTER(PlayerInfoController)

std::filesystem::path PlayerInfoController::MakeCustomAvatarPath(const std::string& avatarId) {
  const std::string file = avatarId + ".jpeg";
  return IsFileName(file) ? DataFolder() / "custom_avatars" / file : std::filesystem::path();
}

static Routine LoadAvatar(std::string avatarId, PlayerInfoController::OnPicture onLoaded, Then onFailed) {
  const auto file = PlayerInfoController::MakeCustomAvatarPath(avatarId);
  const std::string address = GameConfig.USER_CONTENT_URL + "/avatars/" + avatarId + ".jpeg";
  PicturePtr picture;
  if (!file.empty()) picture = co_await ImageDownloader::DownloadImageCor(address, file, true);
  if (!picture) DebugLog::Log("Load image failed :: ", address);
  if (picture)
    onLoaded(picture);
  else if (onFailed)
    onFailed();
}

void PlayerInfoController::GetAvatarIcon(const std::string& avatarId, OnPicture onLoaded, Then onFailed) {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  if (avatarId.starts_with("custom"))
    Instance().Run(LoadAvatar(avatarId, std::move(onLoaded), std::move(onFailed)));
  else if (catalogue)
    onLoaded(catalogue->GetCharacterIcon(avatarId).Picture());
  else if (onFailed)
    onFailed();
}

}  // namespace quorvel
