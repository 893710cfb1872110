/*
 * Answers questions about events from the present catalogue and remembers which ones the player
 * has entered. The searches run through Matching(), so that the switch and a missing catalogue are
 * handled in one place and give an empty result. SetCurrentEvent() fills the slots that
 * FindCurrent() and AddFarmingPoints() go by, and the scores go on to the leaderboard server.
 */
#include "catalogue/event_service.h"

#include <algorithm>

#include "catalogue/events.h"
#include "catalogue/song_data.h"
#include "core/servers/application_client.h"
#include "core/time/time_helper.h"
#include "core/values/player_data.h"

namespace quorvel {

// ---- those of the catalogue ----

static bool IsOn() { return GameConfig.EVENT_SYSTEM_ENABLE != 0; }

static EventPtrs Matching(auto matches) {
  EventPtrs found;
  const auto catalogue = EventService::Catalogue();
  if (!catalogue || !IsOn()) return found;
  // Each pointer shares ownership of the catalogue but points into its vector of events, so that
  // vector must not grow or shrink while such pointers are held.
  for (auto& event : catalogue->eventDataMasters)
    if (matches(event)) found.emplace_back(catalogue, &event);  // which keeps the catalogue alive
  return found;
}
static EventPtr FirstMatching(auto matches) {
  const EventPtrs found = Matching(matches);
  return found.empty() ? nullptr : found.front();
}

EventPtr EventService::FindEvent(const std::string& eventId) {
  return FirstMatching([&](auto& event) { return event.eventId == eventId && event.IsRunning(); });
}
EventPtr EventService::FindEventById(const std::string& eventId) {
  return FirstMatching([&](auto& event) { return event.eventId == eventId; });
}
EventPtr EventService::FindEventByType(EventType type) {
  return FirstMatching([&](auto& event) { return event.eventType == type && event.IsRunning(); });
}
EventPtrs EventService::GetRunningEvents() {
  return Matching([](auto& event) { return event.IsRunning(); });
}
EventPtr EventService::FindEventInRewardPeriod() {
  return FirstMatching([](auto& event) { return event.IsInRewardPeriod(); });
}
EventPtrs EventService::GetEventsEndedWithinDays(int days) {
  const DateTime now = TimeHelper::GetNow();
  return Matching([&](auto& event) {
    const auto end = EventDataMaster::Read(event.endTime);
    // With 3 days and now at 10 July 08:00, ends from 7 July 08:00 up to now count, both included.
    // An end that cannot be read does not count.
    return end && now - std::chrono::days(days) <= *end && *end <= now;
  });
}

// ---- those that the player is in ----

bool EventService::Is(const EventPtr& event, const std::string& id) {
  // The time is not asked here: an event that was entered while it ran still matches after its
  // end, until another takes its slot.
  return IsOn() && event && event->eventId == id;
}

EventPtr EventService::FindCurrent(const std::string& id) const {
  for (auto& event : {currentRegularEvent, currentFarmingEvent, currentPPRankingEvent})
    if (Is(event, id)) return event;
  return nullptr;
}

bool EventService::SetCurrentEvent(const std::string& eventId) {
  const EventPtr event = FindEvent(eventId);
  if (!event) return false;
  // Each kind has a slot of its own, so entering an event replaces only one of the same kind. When
  // the answer is false, the slots stay as they were.
  switch (event->eventType) {
    case EventType::REGULAR: currentRegularEvent = event; return true;
    case EventType::FARMING: currentFarmingEvent = event; return true;
    case EventType::PP_RANKING: currentPPRankingEvent = event; return true;
    case EventType::RANKING: break;  // no way to play it exists
  }
  return false;
}

// ---- leaderboards ----

std::string EventService::GetEventTypeKey(EventType type) { return "event_" + std::string(NameOf(type)); }

Answer<std::optional<GetLeaderboardResponse>> EventService::GetEventLeaderboard(const std::string& eventId) {
  return Ask(ApplicationClient::LeaderboardClient().GetLeaderboard, GetLeaderboardRequest(eventId));
}

void EventService::PostEventScore(const std::string& eventId, int value, std::optional<int> rankReward) {
  if (!IsOn()) return;
  // A missing rank reward goes out as -1.
  ApplicationClient::LeaderboardClient().PostLeaderboard(
      {eventId, value, rankReward.value_or(-1)},
      [](auto& answer) { Log("PostLeaderboardResponse: " + ToJson(answer, Layout::indented)); },
      [] {
        if (GameConfig.IS_CALL_API_REQUEST > 0) LogError("PostLeaderboardError");
      });
}

void EventService::AddFarmingPoints(const std::string& eventId, const std::string&, int points) const {
  if (!IsCurrentFarmingEvent(eventId)) return;
  // The whole total is posted, not just the new points: 120 so far and 30 more make 150. If a post
  // fails, the next one carries those points again.
  const int total = PlayerData::GetEventPoint(eventId) + points;
  PlayerData::SetEventPoint(eventId, total);
  PostEventScore(eventId, total);
}

}  // namespace quorvel
