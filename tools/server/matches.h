// Lets two games meet and battle. Each tells all of itself again and again, and hears what the other one has
// said last (online/client/live_state.h). Nothing is kept: servers that start anew know all of it after a
// second.
#pragma once
#include <map>

#include "clock.h"
#include "online/client/live_state.h"

namespace backend {

class Matches {
 public:
  explicit Matches(const Clock& clock) : clock_(clock) {}

  // What the player has to know now.
  quorvel::LiveAnswer Exchange(const quorvel::LiveState& said);
  bool IsThere(const std::string& player) const;  // in the lobby, or in a battle

 private:
  using LiveState = quorvel::LiveState;
  using LiveAnswer = quorvel::LiveAnswer;

  struct Player {
    LiveState said;                                // last
    quorvel::LiveBattle ended;                     // the last battle that was sung to its end
    double heardAt = 0, invitedAt = 0, metAt = 0;  // when each was new
    std::string foundGameId;                       // to which the servers send the player
    quorvel::OnFoundFoeResponse found;
  };
  void Take(const LiveState& said);
  Player& At(const std::string& id);
  bool IsSilent(const Player& player) const;

  void TellOfSearch(Player& player, LiveAnswer& answer);
  bool IsStillFound(const Player& player) const;
  void Introduce(Player& player, Player& other);
  void TellOfFoe(const Player& player, LiveAnswer& answer) const;
  void TellOfInvitations(const Player& player, LiveAnswer& answer) const;
  void TellOfFriends(const LiveState& said, LiveAnswer& answer) const;

  const Clock& clock_;
  std::map<std::string, Player> players_;
};

}  // namespace backend
