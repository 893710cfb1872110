/*
 * Puts an avatar on an Image widget by its id. Ids that start with "custom" go through a routine
 * that asks the image downloader for the picture and falls back to a face from the song catalogue
 * when none comes; other ids take the name of their icon straight from that catalogue.
 */
#include "online/client/player_info_controller.h"

#include "catalogue/level_controller.h"
#include "content/image_downloader.h"
#include "core/debug_log.h"
#include "engine/assets/assets.h"
#include "engine/store/files.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(PlayerInfoController)

std::filesystem::path PlayerInfoController::MakeCustomAvatarPath(const std::string& avatarId) {
  const std::string file = avatarId + ".jpeg";
  // Where the id makes no valid file name the path is empty, and LoadAvatar then skips the
  // download.
  return IsFileName(file) ? DataFolder() / "custom_avatars" / file : std::filesystem::path();
}

static std::string FaceOf(const std::string& avatarId) {  // the first one, where there is no such singer
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  return catalogue ? catalogue->GetCharacterIcon(avatarId).name : "";
}

static Answer<PicturePtr> LoadAvatar(std::string avatarId) {
  const auto file = PlayerInfoController::MakeCustomAvatarPath(avatarId);
  const std::string address = GameConfig.USER_CONTENT_URL + "/avatars/" + avatarId + ".jpeg";
  PicturePtr picture;
  if (!file.empty()) picture = co_await ImageDownloader::DownloadImageCor(address, file, true);
  if (picture) co_return picture;
  DebugLog::Log("Load image failed :: ", address);
  const std::string face = FaceOf("");
  // Without a catalogue the name is empty, and the answer is no picture.
  co_return face.empty() ? nullptr : Assets::Load<Picture>(face);
}

void PlayerInfoController::GetAvatarIcon(const std::string& avatarId, Image& into) {
  // The routine gets its own copy of the id, as it can outlive the caller's string.
  if (avatarId.starts_with("custom"))
    LatePicture::Show(into, [avatarId](Ref<Image>) { return LoadAvatar(avatarId); });
  else
    LatePicture::Show(into, FaceOf(avatarId));
}

}  // namespace quorvel
