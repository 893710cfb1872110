// A promotion banner that asks players to go on with a newer version of the game.
#pragma once
#include "core/server_records.h"

namespace quorvel {

struct ForceUpdateBanner {
  explicit ForceUpdateBanner(const RawCloudAdsBanner& banner);

  bool NeedsForceUpdate() const;  // it is meant for this game, and for another version of it
  void OnClick() const;           // the player's progress moves first, and waits for the new version

  std::string id, gameVersion;
  std::string packageId;  // of the game that it is about
  std::string backupDataId;
};

}  // namespace quorvel
