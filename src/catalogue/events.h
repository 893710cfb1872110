// Events of a season: for some weeks there are songs to sing together, and rewards for it.
#pragma once
#include "content/item_master.h"
#include "content/reward_data.h"
#include "core/date_time.h"
#include "core/difficulty.h"

namespace quorvel {

ENUM(EventType, REGULAR, FARMING, RANKING, PP_RANKING)

struct EventWeekData : Record {
  std::string weekId, weekName;
  Difficulty gameDifficultMode = Difficulty::normal;
  std::vector<RewardData> rewards;
  FIELDS(EventWeekData, Record, weekId, weekName, gameDifficultMode, rewards)
};

// It runs from its start to its end, and from there until it closes the players fetch their rewards.
struct EventDataMaster : Record {
  std::string eventId, eventName, eventDescription, bgUrl;
  EventType eventType = EventType::REGULAR;
  std::vector<EventWeekData> eventWeeksData;
  std::vector<RankingRewardData> rankingRewards;
  std::string startTime, endTime, closeTime;  // 07/01/2025 08:00:00AM
  ItemMaster itemRequired;                    // what each of its songs takes; without an id: nothing

  static std::optional<DateTime> Read(const std::string& time);
  bool IsRunning() const;
  bool IsInRewardPeriod() const;
  std::vector<RewardData> GetRankingRewards(int rank) const;
  bool IsWeekRewardLeft(int week) const;  // it has one that the player has not been given

  FIELDS(EventDataMaster, Record, eventId, eventName, eventDescription, bgUrl, eventType, eventWeeksData,
         rankingRewards, startTime, endTime, closeTime, itemRequired)
};

}  // namespace quorvel
