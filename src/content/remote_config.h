// Values that can be tuned from afar. No service sends any yet: what an earlier one has left on the device
// counts, or else what the game brings along.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/objects/event.h"

namespace quorvel {

struct RemoteConfig {
  static std::string GetRemoteString(const std::string& key, const std::string& otherwise);
  static int GetRemoteInt(const std::string& key, int otherwise);

  static inline Event<> onRemoteConfigLoad;  // new ones have come
};

}  // namespace quorvel
