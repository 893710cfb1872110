// Turns rewards into what the player has: coins, tickets, looks, songs and weeks. Whoever gives some:
//
//   const auto received = RewardSystem::HandleReceivedReward(reward);  // booked
//   RewardReceivedPopup::Instance().Show(received);                    // told, then or later
//
// What the player has already turns into coins. Whoever sells some asks IsAnyLeft before, so that nobody pays
// for what was there.
#pragma once
#include <optional>

#include "content/reward_data.h"
#include "economy/wallet.h"

namespace quorvel {

// One thing that the player has got, as it is told.
struct ReceivedReward {
  RewardType rewardType{};
  Icon icon;
  std::string title, message;         // translated
  int amount = 0;                     // of coins, gems or items
  std::string id;                     // of what was opened
  std::vector<std::string> earnedBy;  // what it is for, translated; none: the player has just tapped it
};
using ReceivedRewards = std::vector<ReceivedReward>;

class RewardSystem {
 public:
  // Books it at once. Empty: the game has nothing of its kind.
  static ReceivedRewards HandleReceivedReward(const RewardData& reward);
  static ReceivedRewards HandleReceivedRewards(const std::vector<RewardData>& rewards);
  static bool IsAnyLeft(const RewardData& reward);  // of what it opens; of money there always is

  // What it puts into the wallet; none: it opens something. Until it is told, purses hold that back.
  static std::optional<Money> MoneyIn(const RewardData& reward);
};

}  // namespace quorvel
