/*
 * Counts ads towards a reward and books it when they are complete. BeginDay clears both stored
 * counts on a new day, CountAd adds up to the full number, and Take pays out and starts the count
 * again.
 */
#include "economy/ad_accumulate_reward.h"

#include <algorithm>

#include "core/time/day_mark.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"

namespace quorvel {

void AdAccumulateReward::BeginDay() {
  if (!DayMark::adAccumulate.IsPast()) return;
  PlayerData::SetNumberAdAccumulateReward(0);
  PlayerData::SetNumberTimeReceiveAdAccumulateReward(0);
  DayMark::adAccumulate.SetToday();
}

void AdAccumulateReward::CountAd() {
  PlayerData::SetNumberAdAccumulateReward(std::min(Counted() + 1, PerReward()));
}

// At least 1, since with 0 the count would be complete without a single ad.
int AdAccumulateReward::PerReward() { return std::max(1, GameConfig.NUM_AD_ACCUMULATE_PER_REWARD); }
int AdAccumulateReward::Counted() {
  return std::clamp(PlayerData::GetNumberAdAccumulateReward(), 0, PerReward());
}
int AdAccumulateReward::ReceivedToday() {
  return std::max(0, PlayerData::GetNumberTimeReceiveAdAccumulateReward());
}
bool AdAccumulateReward::IsOverForToday() {
  return ReceivedToday() >= GameConfig.NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY;
}

std::optional<RewardData> AdAccumulateReward::Next() {
  const std::string path = "rewards/collections/ad_accumulate_reward";
  const auto list = Assets::Has(path + ".json") ? Assets::Load<ListRewardData>(path) : nullptr;
  if (!list || list->listRewardData.empty()) return {};
  // The list starts over at its end: with 3 rewards and 4 received today, 4 % 3 = 1 picks the
  // second.
  return list->listRewardData[std::size_t(ReceivedToday()) % list->listRewardData.size()];
}

ReceivedRewards AdAccumulateReward::Take() {
  // Read before the received count goes up, which would move Next to the following reward.
  const auto reward = Next();
  if (Counted() < PerReward() || IsOverForToday() || !reward) return {};
  PlayerData::SetNumberTimeReceiveAdAccumulateReward(ReceivedToday() + 1);
  PlayerData::SetNumberAdAccumulateReward(0);
  return RewardSystem::HandleReceivedReward(*reward);
}

}  // namespace quorvel
