// What the player has won in events that are over. The board of such an event tells everybody the final rank,
// and that is what pays.
//
//   for (auto& event : EventPrizes::Open())                     whose boards are still to be read
//     if (auto prize = EventPrizes::Find(event, board)) ...     there is something to tell
//   prize->Claim();                                             booked, once
#pragma once
#include "catalogue/event_service.h"
#include "catalogue/events.h"
#include "core/servers/leaderboard_records.h"
#include "economy/reward_system.h"

namespace quorvel {

struct PendingEventReward {
  PendingEventReward() = default;
  PendingEventReward(EventPtr event, int points, int rank);

  EventPtr eventData;
  int points = 0, rank = 0;         // 0: the player is not on the board
  std::vector<RewardData> rewards;  // none for some ranks

  // Round the picture of whoever is among the first ten: "farming-event-2". Empty: for nobody else.
  std::string FrameId() const;
  bool IsClaimed() const;
  // The prize and its mark are stored in one frame. Empty: there was none, or it was claimed before.
  ReceivedRewards Claim() const;
};

class EventPrizes {
 public:
  // Events for points that have ended in the last 30 days, and whose prizes are not claimed. Who stands on
  // their boards may have sung before this device knew of it.
  static EventPtrs Open();
  static bool HasSungFor(const EventPtr& event);  // as far as this device knows
  // None: the board does not tell the final rank yet, or the player has had no part in it.
  static std::optional<PendingEventReward> Find(const EventPtr& event, const GetLeaderboardResponse& board);
};

}  // namespace quorvel
