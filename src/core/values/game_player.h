// Who a player is to others.
#pragma once
#include "core/quorvel.h"
#include "core/values/application.h"
#include "engine/objects/reflect.h"

namespace quorvel {

// Nobody logs in: the device's id says who it is, and the name is what the player has typed.
struct GamePlayer : Record {
  std::string name = "Temp Player", playerId = "temp_player_id", gamePackageId = "temp_package_id";
  std::string avatarId, frameId = "default";

  virtual ~GamePlayer() = default;
  virtual std::string Name() const;
  virtual std::string PlayerId() const { return playerId; }
  virtual std::string AvatarId() const { return avatarId; }
  virtual std::string FrameId() const { return frameId; }
  void SetPlayerId(const std::string& id) { playerId = id; }
  bool IsMainPlayer() const { return PlayerId() == CurrentPlayer().PlayerId(); }

  // ---- whoever plays on this device ----
  static const GamePlayer& CurrentPlayer();
  static void SetCurrentPlayer(std::optional<GamePlayer> player);  // none: the one of this device again
  virtual void InitializeLocal();

  // Made when it is first asked for; it stays with the player's data, and no backup carries it elsewhere.
  static std::string CachedDeviceId();
  static std::string GamePackageId() { return Application::identifier; }

  FIELDS(GamePlayer, Record, name, playerId, gamePackageId, avatarId, frameId)
};

}  // namespace quorvel
