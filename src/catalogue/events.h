// Events of a season, as the catalogue describes them, and those that are on.
#pragma once
#include <memory>

#include "core/asks.h"
#include "core/modes.h"

namespace quorvel {

ENUM(EventType, REGULAR, FARMING, RANKING, PP_RANKING)

struct EventWeekData : Record {
  std::string weekId, weekName;
  Difficulty gameDifficultMode = Difficulty::normal;
  FIELDS(EventWeekData, Record, weekId, weekName, gameDifficultMode)
};

struct EventDataMaster : Record {
  std::string eventId, eventName, eventDescription, bgUrl;
  EventType eventType = EventType::REGULAR;
  std::vector<EventWeekData> eventWeeksData;
  std::string startTime, endTime, closeTime;
  FIELDS(EventDataMaster, Record, eventId, eventName, eventDescription, bgUrl, eventType, eventWeeksData,
         startTime, endTime, closeTime)
};
using EventPtr = std::shared_ptr<EventDataMaster>;

// The events that the player is in: one of each kind, or none.
struct EventService {
  EventPtr currentRegularEvent, currentFarmingEvent, currentPPRankingEvent;

  bool IsCurrentRegularEvent(const std::string& id) const { return Is(currentRegularEvent, id); }
  bool IsCurrentFarmingEvent(const std::string& id) const { return Is(currentFarmingEvent, id); }
  bool IsCurrentPPRankingEvent(const std::string& id) const { return Is(currentPPRankingEvent, id); }

  EventPtr FindCurrent(const std::string& id) const {
    for (auto& event : {currentRegularEvent, currentFarmingEvent, currentPPRankingEvent})
      if (Is(event, id)) return event;
    return nullptr;
  }

  // Of a farming event that the player is in: every counted song adds to them.
  void AddFarmingPoints(const std::string& eventId, const std::string& songId, int points) const;
  // Tells the event's leaderboard. Rank reward: that the player has been given; -1: none.
  static inline Asks<void(const std::string& eventId, int value, int rankReward)> PostEventScore{
      "EventService::PostEventScore"};

 private:
  static bool Is(const EventPtr& event, const std::string& id) { return event && event->eventId == id; }
};

}  // namespace quorvel
