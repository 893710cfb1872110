// The gift of seven days: on each of the first seven days on which the player collects, a server gives more
// coins than before. Whoever stays away for a while misses none.
#pragma once
#include "online/client/server_events.h"

namespace quorvel {

struct LoginEventModel {
  static constexpr int days = 7;

  std::string EventId, Title, PrimaryContent;
  DateTime LocalPublishedDate, LocalExpiredDate;
  std::vector<SongEventReward> Rewards;

  virtual ~LoginEventModel() = default;
  static std::shared_ptr<const LoginEventModel> CreateForToday();

  bool Expired() const;          // its day is not today, whichever way the clock was set
  bool IsCollected() const;      // today's
  static bool CanBeCollected();  // there is one, and a server that could give it
  static bool IsOnItsWay();      // it has been asked for, and nobody knows yet what comes of that
};

// The player has had all of them.
struct NoLoginEvent : LoginEventModel {};

}  // namespace quorvel
