/*
 * Builds the list of faces from the catalogue's character icons, sets how each is unlocked by its
 * position, and handles pictures of the player's own. The order of All() carries meaning: it
 * decides the price and gives the index that Number() returns. The choice is kept in MainStorage
 * and unlocks in PlayerData, while the list itself is built anew on each call. Upload crops a
 * picture, sends it, and only after a sound answer saves it, remembers its id and ends in Use,
 * which fires changed for the widgets that show it.
 */
#include "online/features/player_avatars.h"

#include <algorithm>
#include <set>

#include "catalogue/level_controller.h"
#include "content/image_utils.h"
#include "core/debug_log.h"
#include "core/format.h"
#include "core/servers/application_client.h"
#include "core/texts/text_utils.h"
#include "core/values/binary_file_store.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

// Null while there is no LevelController, in which case All() is empty and First() gives an empty
// id.
static SongDataPtr Catalogue() { return LevelController::ins ? LevelController::ins->songData : nullptr; }

// ---- one face ----

void PlayerAvatarData::SetUnlockType(UnlockType type) {
  unlockType = type;
  price = type == UnlockType::BY_COIN  ? GameConfig.NUM_COIN_UNLOCK_AVATAR
          : type == UnlockType::BY_GEM ? GameConfig.NUM_GEM_UNLOCK_AVATAR
                                       : 0;
}

bool PlayerAvatarData::IsUnlocked() const {
  // The first face needs no record in PlayerData to count as open.
  return PlayerData::IsAvatarIdUnlocked(id) || id == PlayerAvatars::First();
}
bool PlayerAvatarData::IsSelected() const { return id == PlayerAvatars::Current(); }
Money PlayerAvatarData::Price() const {
  // A face for ads comes out as 0 coins, so unlockType must be asked to tell how it is opened.
  return {unlockType == UnlockType::BY_GEM ? Currency::gem : Currency::coin, price};
}

// ---- all of them ----

std::vector<PlayerAvatarData> PlayerAvatars::All() {
  constexpr UnlockType byRow[] = {UnlockType::BY_ADS, UnlockType::BY_COIN, UnlockType::BY_GEM};
  std::vector<PlayerAvatarData> all;
  if (!Catalogue()) return all;
  for (auto& icon : Catalogue()->CharacterIcons()) {
    // The size is read before the face is added, so it is the index of that face. The three ways
    // repeat every three rows: index 5 is in row 1 and costs coins, index 13 is in row 3 and is
    // for ads again.
    const std::size_t row = all.size() / inRow;
    all.emplace_back().id = icon.name;
    all.back().SetUnlockType(byRow[row % std::size(byRow)]);
  }
  return all;
}

static bool HasIn(const std::string& name, const std::string& wanted) {
  return TextUtils::ToSearchable(name).find(wanted) != std::string::npos;
}

std::vector<PlayerAvatarData> PlayerAvatars::Find(const std::string& text) {
  auto found = All();
  // An empty list also covers a missing catalogue, so the loop below can use it unchecked.
  if (text.empty() || found.empty()) return found;
  const std::string wanted = TextUtils::ToSearchable(text);
  // A song that matches brings in both of its singers. A face then stays if it is among them or if
  // its own id matches.
  std::set<std::string> singers;
  for (const Song& song : Catalogue()->listSong)
    for (auto& name : {song.id, song.songName, song.singer, song.weekId, song.modId})
      if (HasIn(name, wanted)) singers.insert({song.myCharacterIcon.name, song.opCharacterIcon.name});
  std::erase_if(found, [&](auto& face) { return !singers.contains(face.id) && !HasIn(face.id, wanted); });
  return found;
}

std::string PlayerAvatars::First() { return Catalogue() ? Catalogue()->GetCharacterIcon("").name : ""; }

std::string PlayerAvatars::Current() {
  const std::string chosen = MainStorage::GetPlayerAvatarId();
  return chosen.empty() ? First() : chosen;
}

std::optional<int> PlayerAvatars::Number() {
  const auto all = All();
  const auto found = std::ranges::find(all, Current(), &PlayerAvatarData::id);
  return found == all.end() ? std::nullopt : std::optional(int(found - all.begin()));
}

void PlayerAvatars::Unlock(const PlayerAvatarData& avatar) { PlayerData::SetAvatarIdStatus(avatar.id, 1); }

void PlayerAvatars::Use(const std::string& id) {
  // Stored before the event, because listeners such as PlayerNameButtonController read the id back
  // from MainStorage.
  MainStorage::SetPlayerAvatarId(id);
  changed();
}

// ---- one's own ----

static UploadAvatarRequest RequestFor(const Bitmap& picture) {
  const int number = PlayerData::GetCurrentLocalAvatarId();
  // The counter moves on before the request is sent, so a failed upload uses up its number: with 3
  // stored, the file name ends in _avatar_3.jpg and the next try gets 4.
  PlayerData::SetCurrentLocalAvatarId(number + 1);
  UploadAvatarRequest request;
  request.fileName = Format("{0}_avatar_{1}.jpg", GamePlayer::CachedDeviceId(), number);
  request.picture = picture;
  return request;
}

// Its id becomes the name of a file.
static bool IsSound(const UploadAvatarResponse& answer) {
  return answer.success && answer.avatarId.starts_with("custom") &&
         !PlayerInfoController::MakeCustomAvatarPath(answer.avatarId).empty();
}

static constexpr const char* customAvatars = "custom_avatars";

static std::vector<std::string> CustomAvatarIds() {
  return BinaryFileStore::Load<std::vector<std::string>>(customAvatars).value_or(std::vector<std::string>());
}

static void Remember(const std::string& id) {
  auto ids = CustomAvatarIds();
  ids.insert(ids.begin(), id);
  BinaryFileStore::Save(ids, customAvatars);
}

// A picture may have stayed on another device.
std::vector<std::string> PlayerAvatars::Owned() {
  std::vector<std::string> owned;
  // The face in use is listed even if it has no record of being opened.
  for (auto& avatar : All())
    if (avatar.IsUnlocked() || avatar.IsSelected()) owned.push_back(avatar.id);
  for (auto& id : CustomAvatarIds())
    if (std::filesystem::exists(PlayerInfoController::MakeCustomAvatarPath(id))) owned.push_back(id);
  return owned;
}

// The path is taken by value, since the coroutine still reads it after its first wait.
Answer<std::string> PlayerAvatars::Upload(std::filesystem::path path) {
  const auto photograph = co_await ImageUtils::LoadTextureFromPath(path);
  if (!photograph) {
    DebugLog::Log("Couldn't load texture from ", path.string());
    co_return "This picture is damaged, or of another kind.";
  }
  const int size = 256;
  const Bitmap picture = ImageUtils::CropAndScaleTexture(*photograph, size, size);
  const auto answer = co_await Ask(ApplicationClient::PlayerInfoClient().UploadAvatar, RequestFor(picture));
  if (!answer || !IsSound(*answer)) {
    DebugLog::Log("Upload custom avatar failed");
    co_return "Network error, please try again later!";
  }
  DebugLog::Log("Upload custom avatar success :: ", ToJson(*answer));
  // Saved before Use, so that the file is written by the time listeners of changed ask for the
  // picture.
  ImageUtils::SaveTextureToInternalPath(PlayerInfoController::MakeCustomAvatarPath(answer->avatarId),
                                        picture);
  Remember(answer->avatarId);
  Use(answer->avatarId);
  co_return "";
}

}  // namespace quorvel
