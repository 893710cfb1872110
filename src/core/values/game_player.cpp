#include "core/values/game_player.h"

#include "core/unique_id.h"
#include "core/values/kept_values.h"

namespace quorvel {

std::string GamePlayer::CachedDeviceId() {
  std::string id = Kept<std::string>("DeviceIdKey");
  if (id.empty()) Keep("DeviceIdKey", id = NewUniqueId());
  return id;
}

}  // namespace quorvel
