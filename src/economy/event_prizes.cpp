/*
 * Finds what the player has won in events that are over, and books it once. Open lists the events
 * whose prizes are unclaimed, Find turns the board of one into a prize with its final rank, and
 * Claim hands the rewards to RewardSystem. The claimed mark in PlayerData links them: once it is
 * set, Open drops the event and Claim returns nothing.
 */
#include "economy/event_prizes.h"

#include <algorithm>

#include "core/values/player_data.h"

namespace quorvel {

// ---- one prize ----

PendingEventReward::PendingEventReward(EventPtr event, int points, int rank)
    : eventData(std::move(event)), points(points), rank(rank), rewards(eventData->GetRankingRewards(rank)) {}

std::string PendingEventReward::FrameId() const {
  if (rank < 1 || rank > 10) return "";
  const std::string kind =
      eventData->eventType == EventType::FARMING ? "farming-event-" : "pp-ranking-event-";
  // Ranks 4 to 10 share one frame, so rank 7 in a farming event gives "farming-event-410".
  return kind + (rank <= 3 ? std::to_string(rank) : "410");
}

bool PendingEventReward::IsClaimed() const { return PlayerData::IsEventRewardClaimed(eventData->eventId); }

ReceivedRewards PendingEventReward::Claim() const {
  if (IsClaimed()) return {};
  // Set even when the rank brings no rewards, so that the event does not come up again.
  PlayerData::SetEventRewardClaimed(eventData->eventId, 1);
  return RewardSystem::HandleReceivedRewards(rewards);
}

// ---- all of them ----

EventPtrs EventPrizes::Open() {
  constexpr int days = 30;
  EventPtrs events = EventService::GetEventsEndedWithinDays(days);
  std::erase_if(events, [](const EventPtr& event) {
    const bool isForPoints =
        event->eventType == EventType::FARMING || event->eventType == EventType::PP_RANKING;
    return !isForPoints || PlayerData::IsEventRewardClaimed(event->eventId);
  });
  return events;
}

bool EventPrizes::HasSungFor(const EventPtr& event) { return PlayerData::GetEventPoint(event->eventId) > 0; }

// A rank that is absent compares as less than 0, so it is not final either; Find relies on this
// before it dereferences the rank.
static bool IsFinal(const LeaderboardPlayer& player) { return player.EventRankReward() > 0; }

// Who stands behind the places that a board shows is only among the neighbours. Who is missing has won
// nothing, but a board without final ranks says nothing about anybody.
std::optional<PendingEventReward> EventPrizes::Find(const EventPtr& event,
                                                    const GetLeaderboardResponse& board) {
  for (auto* players : {&board.playerPosition, &board.board}) {
    const auto own = std::ranges::find_if(*players, &LeaderboardPlayer::IsMainPlayer);
    if (own == players->end()) continue;
    // The player is listed but not yet ranked for good, which must not end as the prize of rank 0
    // below.
    if (!IsFinal(*own)) return {};
    return PendingEventReward(event, own->Points(), *own->EventRankReward());
  }
  if (!HasSungFor(event) || !std::ranges::any_of(board.board, IsFinal)) return {};
  return PendingEventReward(event, 0, 0);
}

}  // namespace quorvel
