// Draws one reward by chance. It is the player's at once, and paid only if there was something new in it:
//
//   std::optional<DrawnReward> drawn;
//   Buy(price, "draw", [&] { return (drawn = GachaDraw::Draw(master)) && drawn->IsNew(); });
#pragma once
#include <optional>

#include "content/gacha_master.h"
#include "economy/reward_system.h"

namespace quorvel {

struct DrawnReward {
  GachaRewardMaster entry;
  ReceivedRewards received;                                        // booked, and still to be told
  bool IsNew() const { return RewardSystem::IsAnyNew(received); }  // false: the player had all of it already
};

struct GachaDraw {
  static void ComputeProbabilities(GachaMaster& master);

  // None: there is nothing in it that could be drawn.
  static const GachaRewardMaster* DrawRewardMaster(GachaMaster& master);
  // That which holds this roll from 0 to 100.
  static const GachaRewardMaster* At(const GachaMaster& master, float roll);
  // Draws and books one.
  static std::optional<DrawnReward> Draw(GachaMaster master);
  static DrawnReward Book(GachaRewardMaster entry);
};

}  // namespace quorvel
