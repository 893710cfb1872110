// What the player has and has done, kept in the preferences.
#pragma once
#include "core/quorvel.h"

namespace quorvel {

class PlayerData {
 public:
  static inline bool IsDebugMode = false;  // developers see more; off in every new process
};

}  // namespace quorvel
