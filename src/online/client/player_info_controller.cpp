#include "online/client/player_info_controller.h"

#include "catalogue/level_controller.h"
#include "content/asset_client.h"
#include "core/debug_log.h"
#include "engine/media/pictures.h"
#include "engine/store/files.h"

namespace quorvel {

REGISTER(PlayerInfoController)

std::filesystem::path PlayerInfoController::MakeCustomAvatarPath(const std::string& avatarId) {
  const std::string file = avatarId + ".jpeg";
  return IsFileName(file) ? DataFolder() / "custom_avatars" / file : std::filesystem::path();
}

// None of a file that is missing or no picture. That one goes, so that it is fetched again.
static PicturePtr ReadAvatar(const std::filesystem::path& file) {
  const auto jpeg = ReadFile(file);
  if (!jpeg) return nullptr;
  try {
    return Picture::Of(std::make_shared<Texture>(DecodePicture(*jpeg)));
  } catch (const std::exception& error) {
    LogWarning("No picture in " + file.filename().string() + ": " + error.what());
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
    return nullptr;
  }
}

static Routine LoadAvatar(std::string avatarId, PlayerInfoController::OnPicture onLoaded, Then onFailed) {
  const auto file = PlayerInfoController::MakeCustomAvatarPath(avatarId);
  PicturePtr picture = ReadAvatar(file);
  if (!picture && !file.empty() && !GameConfig.USER_CONTENT_URL.empty()) {
    const std::string address = GameConfig.USER_CONTENT_URL + "/avatars/" + avatarId + ".jpeg";
    co_await AssetClient::Download(address, file, 0, "");
    picture = ReadAvatar(file);
    if (!picture) DebugLog::Log("Load image failed :: ", address);
  }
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
