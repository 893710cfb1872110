/*
 * Decides from the times of an event, kept as text, whether it runs or gives out rewards, and
 * finds the rewards that belong to a rank or a week.
 */
#include "catalogue/events.h"

#include <algorithm>

#include "core/time/time_helper.h"
#include "core/values/player_data.h"

namespace quorvel {

std::optional<DateTime> EventDataMaster::Read(const std::string& time) {
  return DateTime::Parse(time, "MM/dd/yyyy hh:mm:sstt");
}

static bool IsBetween(const std::string& start, const std::string& end) {
  const auto from = EventDataMaster::Read(start), to = EventDataMaster::Read(end);
  if (!from || !to) return false;
  const DateTime now = TimeHelper::GetNow();
  // The start counts and the end does not. At exactly endTime an event has stopped running and its
  // reward period has begun, so the two never overlap.
  return *from <= now && now < *to;
}
bool EventDataMaster::IsRunning() const { return IsBetween(startTime, endTime); }
bool EventDataMaster::IsInRewardPeriod() const { return IsBetween(endTime, closeTime); }

std::vector<RewardData> EventDataMaster::GetRankingRewards(int rank) const {
  auto band = std::ranges::find_if(
      rankingRewards, [rank](auto& each) { return each.rankFrom <= rank && rank <= each.rankTo; });
  return band == rankingRewards.end() ? std::vector<RewardData>() : band->rewards;
}

bool EventDataMaster::IsWeekRewardLeft(int week) const {
  // week is an index from 0 and must not be negative; the size is checked first because the later
  // conditions read that element.
  return week < std::ssize(eventWeeksData) && !eventWeeksData[week].rewards.empty() &&
         !PlayerData::IsEventRewardReceived(eventId, eventWeeksData[week].weekId);
}

}  // namespace quorvel
