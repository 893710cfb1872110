// Every few full-screen ads that the player sits through bring a reward, and a day brings only some of them.
#pragma once
#include "content/reward_data.h"
#include "economy/reward_system.h"

namespace quorvel {

struct AdAccumulateReward {
  static void BeginDay();  // the first ads of a day count anew
  static void CountAd();

  static int PerReward();  // ads
  static int Counted();    // towards the next reward
  static int ReceivedToday();
  static bool IsOverForToday();
  static std::optional<RewardData> Next();  // none: the game has no list of them
  static ReceivedRewards Take();            // once its ads are complete: booked, and they count anew
};

}  // namespace quorvel
