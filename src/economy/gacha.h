// Draws one reward by chance. It is the player's at once:
//
//   std::optional<DrawnReward> drawn;
//   Buy(price, "draw", [&] { return bool(drawn = GachaDraw::Draw(master)); });
#pragma once
#include <optional>

#include "content/gacha_master.h"
#include "economy/reward_system.h"

namespace quorvel {

struct DrawnReward {
  GachaRewardMaster entry;
  ReceivedRewards received;  // booked, and still to be told
};

struct GachaDraw {
  static void ComputeProbabilities(GachaMaster& master);

  // None: there is nothing in it that could be drawn.
  static const GachaRewardMaster* DrawRewardMaster(GachaMaster& master);
  // That which holds this roll from 0 to 100.
  static const GachaRewardMaster* At(const GachaMaster& master, float roll);
  // Draws and books one. None: the game has nothing of its kind, and nobody pays.
  static std::optional<DrawnReward> Draw(GachaMaster master);
  // For money. None, also if the player has what was drawn: then nobody pays, or coins would breed coins.
  static std::optional<DrawnReward> DrawNew(GachaMaster master);
  static bool IsAnyNew(const GachaMaster& master);
  static DrawnReward Book(GachaRewardMaster entry);

  // The player has drawn something, or could do so for the first time. Until then tickets are not spoken of.
  static bool IsKnown();
};

}  // namespace quorvel
