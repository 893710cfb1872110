#include "core/game_player.h"

#include "core/kept_values.h"
#include "core/unique_id.h"

namespace quorvel {

std::string GamePlayer::CachedDeviceId() {
  std::string id = Kept<std::string>("DeviceIdKey");
  if (id.empty()) Keep("DeviceIdKey", id = NewUniqueId());
  return id;
}

}  // namespace quorvel
