// Who a player is to others.
#pragma once
#include "core/values/game_config.h"

namespace quorvel {

// Nobody logs in: the device's id says who it is, and the name is what the player has typed.
struct GamePlayer : Record {
  std::string name = "Temp Player", playerId = "temp_player_id", gamePackageId = "temp_package_id";
  std::string avatarId, frameId = "default";

  // Made when it is first asked for; it stays with the player's data, and no backup carries it elsewhere.
  static std::string CachedDeviceId();
  static std::string GamePackageId() { return Application::identifier; }

  FIELDS(GamePlayer, Record, name, playerId, gamePackageId, avatarId, frameId)
};

}  // namespace quorvel
