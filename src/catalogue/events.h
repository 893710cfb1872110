// Events of a season: for some weeks there are songs to sing together, and rewards for it.
#pragma once
#include <memory>

#include "content/item_master.h"
#include "content/reward_data.h"
#include "core/date_time.h"
#include "core/servers/application_client.h"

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

  FIELDS(EventDataMaster, Record, eventId, eventName, eventDescription, bgUrl, eventType, eventWeeksData,
         rankingRewards, startTime, endTime, closeTime, itemRequired)
};
using EventPtr = std::shared_ptr<const EventDataMaster>;
using EventPtrs = std::vector<EventPtr>;

// Which events there are now, and which of them the player is in: one of each kind, or none. While events are
// switched off there are none.
class EventService {
 public:
  // ---- those of the catalogue, in its order ----
  static EventPtr FindEvent(const std::string& eventId);  // that is running
  static EventPtr FindEventById(const std::string& eventId);
  static EventPtr FindEventByType(EventType type);
  static EventPtrs GetRunningEvents();
  static EventPtr FindEventInRewardPeriod();
  static EventPtrs GetEventsEndedWithinDays(int days);

  // ---- those that the player is in ----
  EventPtr currentRegularEvent, currentFarmingEvent, currentPPRankingEvent;
  bool SetCurrentEvent(const std::string& eventId);  // false: it does not run
  bool IsCurrentRegularEvent(const std::string& id) const { return Is(currentRegularEvent, id); }
  bool IsCurrentFarmingEvent(const std::string& id) const { return Is(currentFarmingEvent, id); }
  bool IsCurrentPPRankingEvent(const std::string& id) const { return Is(currentPPRankingEvent, id); }
  EventPtr FindCurrent(const std::string& id) const;

  // ---- their leaderboards ----
  static std::string GetEventTypeKey(EventType type) { return "event_" + std::string(NameOf(type)); }
  static void GetEventLeaderboard(const std::string& eventId, ThenTake<GetLeaderboardResponse> onSuccess,
                                  Then onFailed);
  // Rank reward: that the player has been given; -1: none.
  static void PostEventScore(const std::string& eventId, int value, int rankReward);
  // Of a farming event that the player is in: every counted song adds to them.
  void AddFarmingPoints(const std::string& eventId, const std::string& songId, int points) const;

 private:
  static bool Is(const EventPtr& event, const std::string& id);
};

}  // namespace quorvel
