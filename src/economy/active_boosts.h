// What the player has switched on for the next song, or for the one that is running.
#pragma once
#include <array>

#include "core/game_config.h"
#include "core/player_data.h"

namespace quorvel {

class ActiveBoosts {
 public:
  static bool Has(BoostType boost) { return on_[std::size_t(boost)]; }
  static void Set(BoostType boost, bool on) { on_[std::size_t(boost)] = on; }
  static void Reset() { on_ = {}; }

  static float GetHealthRate() { return Has(BoostType::Health) ? GameConfig.BOOST_HEALTH_RATE : 1; }
  static float GetSpeedRate() {
    return Has(BoostType::Speed) ? PlayerData::GetCustomBoostSpeedRate() : 1;  // of the notes, and of scores
  }

 private:
  static inline std::array<bool, 6> on_{};
};

}  // namespace quorvel
