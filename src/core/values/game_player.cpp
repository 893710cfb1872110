/*
 * Settles who counts as the current player: the chosen one while there is one, otherwise a player
 * built from the stored device id, name and frame.
 */
#include "core/values/game_player.h"

#include "core/debug_log.h"
#include "core/unique_id.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"

namespace quorvel {

std::string GamePlayer::CachedDeviceId() {
  std::string id = Kept<std::string>("DeviceIdKey");
  if (id.empty()) Keep("DeviceIdKey", id = NewUniqueId());
  return id;
}

// Players may change theirs at any time.
std::string GamePlayer::Name() const { return IsMainPlayer() ? MainStorage::GetPlayerName() : name; }

void GamePlayer::InitializeLocal() {
  name = MainStorage::GetPlayerName();
  playerId = CachedDeviceId();
  gamePackageId = GamePackageId();
  avatarId.clear();
  frameId = PlayerData::GetCurrentLocalFrameId();
  DebugLog::Log("GamePlayer initialized with ID: ", playerId);
}

static std::optional<GamePlayer> chosen;

// The data of this device may have been exchanged since.
const GamePlayer& GamePlayer::CurrentPlayer() {
  static GamePlayer ofThisDevice;
  if (chosen) return *chosen;
  // Comparing ids on each call fills the same object anew once the stored id differs, so
  // references handed out earlier then show the new player too.
  if (ofThisDevice.playerId != CachedDeviceId()) ofThisDevice.InitializeLocal();
  return ofThisDevice;
}

void GamePlayer::SetCurrentPlayer(std::optional<GamePlayer> player) { chosen = std::move(player); }

}  // namespace quorvel
