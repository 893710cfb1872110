// Lets two games meet: each says and hears everything in one exchange after the other. All of it is forgotten
// with the servers.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "clock.h"
#include "engine/objects/json_tree.h"

namespace backend {

class Matches {
 public:
  explicit Matches(const Clock& clock) : clock_(clock) {}
  std::string Exchange(const engine::JsonValue& asked);

 private:
  using Json = engine::JsonValue;
  struct Game {
    std::string players[2];
    bool isDone[2] = {};
    const std::string& Other(const std::string& player) const { return players[players[0] == player]; }
  };
  struct Player {
    std::vector<Json> news;
    std::string listensIn;  // the game whose news reach her
    double seen = 0;
    std::uint64_t heard = 0;  // the number of the last exchange
    std::string lastAnswer;
  };
  void Hear(const std::string& player, const Json& said);
  void Find(const std::string& player, const Json& request);
  void Tell(const std::string& player, const std::string& event, const std::string& game = "",
            Json value = {});
  void TellInvitations(const std::string& invitee);
  void End(const std::string& game, const std::string& whoLeft);

  [[maybe_unused]] const Clock& clock_;
  std::map<std::string, Player> players_;
  std::map<std::string, Game> games_;
  std::vector<std::pair<std::string, Json>> waiting_;
  std::vector<Json> invitations_;
};

}  // namespace backend
