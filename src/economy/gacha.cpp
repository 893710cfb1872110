/*
 * Draws one entry by weight and books its reward at once. ComputeProbabilities lays the weights
 * out as ranges from 0 to 100, DrawRewardMaster rolls, and At finds the entry that holds the roll.
 * Book then passes the reward to RewardSystem and changes its own copy of the entry to show what
 * was received. Draw remembers a success for IsKnown; DrawNew does not, and refuses a reward of
 * which nothing is left.
 */
#include "economy/gacha.h"

#include <algorithm>

#include "content/reward_type.h"
#include "core/debug_log.h"
#include "core/values/kept_values.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"
#include "engine/objects/random.h"

namespace quorvel {

static constexpr const char* hasDrawn = "has-drawn";

void GachaDraw::ComputeProbabilities(GachaMaster& master) {
  float sum = 0, from = 0;
  for (auto& entry : master.listRewards) sum += std::max(0.f, entry.weight);
  for (auto& entry : master.listRewards) {
    entry.probFrom = from;
    // Weights 1 and 3 give the ranges 0 to 25 and 25 to 100. A negative weight counts as 0, and if
    // the sum is 0, each range is empty.
    entry.probTo = sum > 0 ? from + std::max(0.f, entry.weight) / sum * 100 : from;
    entry.probPercent = entry.probTo - entry.probFrom;
    from = entry.probTo;
  }
}

// What is never to be drawn holds one point at the most, which belongs to its neighbour.
const GachaRewardMaster* GachaDraw::At(const GachaMaster& master, float roll) {
  const GachaRewardMaster* last = nullptr;
  for (auto& entry : master.listRewards) {
    if (entry.weight <= 0) continue;
    last = &entry;
    // The upper bound belongs to the entry: with those ranges a roll of 25 takes the first. The
    // bounds must have been computed before.
    if (roll <= entry.probTo) break;
  }
  return last;  // also where rounding has left a little above it
}

const GachaRewardMaster* GachaDraw::DrawRewardMaster(GachaMaster& master) {
  ComputeProbabilities(master);
  const float roll = Dice().Float(0, 100);
  DebugLog::Log("PROB RAND = ", roll);
  return At(master, roll);
}

// "New singer" becomes somebody, and what the player has already becomes coins.
DrawnReward GachaDraw::Book(GachaRewardMaster entry) {
  ReceivedRewards received = RewardSystem::HandleReceivedReward(entry.reward);
  // Nothing could be booked; the empty list tells Draw to return none.
  if (received.empty()) return {std::move(entry), {}};
  const ReceivedReward& first = received.front();
  if (!first.id.empty()) {
    entry.reward.specialRewardId = first.id;
    if (first.icon) entry.icon = first.icon;
  } else if (first.rewardType == RewardType::GET_COIN) {
    entry.reward.rewardType = first.rewardType;
    entry.reward.num = first.amount;
  }
  return {std::move(entry), std::move(received)};
}

std::optional<DrawnReward> GachaDraw::Draw(GachaMaster master) {
  DebugLog::Log("DRAW GACHA :: ", master.id);
  // Points into master, which is this call's own copy, so the entry must be copied before the
  // return.
  const auto* entry = DrawRewardMaster(master);
  if (!entry) return {};
  DebugLog::Log("Reward result = ", entry->reward.id);
  DrawnReward drawn = Book(*entry);
  if (drawn.received.empty()) return {};
  // Kept after the booking has succeeded, or a draw that gave nothing would make IsKnown true.
  Keep(hasDrawn, 1);
  return drawn;
}

static bool CanDraw(const GachaMaster& master) {
  return Wallet::HasEnough({Currency::ticket, master.numItemPerRound, master.itemRequire.id});
}

bool GachaDraw::IsKnown() {
  if (Kept<int>(hasDrawn) == 1) return true;
  const std::string path = GachaMasterCollection::path;
  return Assets::Has(path + ".json") &&
         std::ranges::any_of(Assets::Load<GachaMasterCollection>(path)->GetActiveGachaMasters(), CanDraw);
}

std::optional<DrawnReward> GachaDraw::DrawNew(GachaMaster master) {
  const auto* entry = DrawRewardMaster(master);
  // Asked before Book, which would already have handed out the reward.
  return entry && RewardSystem::IsAnyLeft(entry->reward) ? std::optional(Book(*entry)) : std::nullopt;
}

bool GachaDraw::IsAnyNew(const GachaMaster& master) {
  return std::ranges::any_of(master.listRewards, [](auto& entry) {
    // Entries without weight are left out because At cannot draw them.
    return entry.weight > 0 && RewardSystem::IsAnyLeft(entry.reward);
  });
}

}  // namespace quorvel
