// The events of a season, for those who only ask which one there is. What an event is stands in
// catalogue/events.h.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/asks.h"
#include "core/quorvel.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct EventDataMaster;
struct GetLeaderboardResponse;
struct SongData;
enum class EventType;
using EventPtr = std::shared_ptr<const EventDataMaster>;
using EventPtrs = std::vector<EventPtr>;

// Which events there are now, and which of them the player is in: one of each kind, or none. While events are
// switched off there are none.
class EventService {
 public:
  static inline Asks<std::shared_ptr<SongData>()> Catalogue{"EventService::Catalogue"};  // the present one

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
  static std::string GetEventTypeKey(EventType type);  // "event_FARMING": names them among a banner's screens
  static Answer<std::optional<GetLeaderboardResponse>> GetEventLeaderboard(const std::string& eventId);
  // Rank reward: that the player has been given.
  static void PostEventScore(const std::string& eventId, int value, std::optional<int> rankReward = {});
  // Of a farming event that the player is in: every counted song adds to them.
  void AddFarmingPoints(const std::string& eventId, const std::string& songId, int points) const;

 private:
  static bool Is(const EventPtr& event, const std::string& id);
};

}  // namespace quorvel
