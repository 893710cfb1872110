// What the game can give to the player, as designers write it down. Other records hold rewards whole or by
// name:
//
//   "rewards": ["@rewards/coins", {"rewardType": "GET_GEM", "num": 3, "icon": "@ui/icons/gem"}]
#pragma once
#include "content/icon.h"

namespace quorvel {

enum class RewardType;  // content/reward_type.h, for those that tell them apart

struct RewardData : Asset, Record {
  std::string id;
  RewardType rewardType{};
  int num = 0;  // how many of them
  std::string title, description;
  std::vector<std::string> descriptions;  // one for each language; empty: the table of texts has them
  std::string specialRewardId;            // the one thing that it opens, or the item; empty: any
  Icon icon;

  std::string Description() const;  // in the player's language

  static std::optional<RewardData> FromText(std::string_view name);

  FIELDS(RewardData, Record, id, rewardType, num, title, description, descriptions, specialRewardId, icon)
};

struct ListRewardData : Asset, Record {
  std::vector<RewardData> listRewardData;
  FIELDS(ListRewardData, Record, listRewardData)
};

// For everybody from one rank to another, both included.
struct RankingRewardData : Record {
  int rankFrom = 0, rankTo = 0;
  std::vector<RewardData> rewards;
  FIELDS(RankingRewardData, Record, rankFrom, rankTo, rewards)
};

// For one week of an event.
struct EventReward : Record {
  int weekIndex = 0;
  RewardType rewardType{};
  std::string rewardId, rewardName;
  Icon rewardIcon;
  int number = 0;
  FIELDS(EventReward, Record, weekIndex, rewardType, rewardId, rewardName, rewardIcon, number)
};

}  // namespace quorvel
