#include "catalogue/events.h"

#include "core/player_data.h"

namespace quorvel {

void EventService::AddFarmingPoints(const std::string& eventId, const std::string&, int points) const {
  if (!IsCurrentFarmingEvent(eventId)) return;
  const int total = PlayerData::GetEventPoint(eventId) + points, noReward = -1;
  PlayerData::SetEventPoint(eventId, total);
  PostEventScore(eventId, total, noReward);
}

}  // namespace quorvel
