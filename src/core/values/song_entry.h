// As much of a song as decides whether the player may sing it.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

// What opens it while it is locked.
ENUM(SongUnlockType, ALL, BY_ADS, BY_COIN, BY_EVENT)

struct SongEntry {
  std::string id;
  SongUnlockType unlockType = SongUnlockType::BY_ADS;
};

}  // namespace quorvel
