// An application server with company, for tests and developers: some friends, a foe who sings along, and a
// singer for the player.
//
//   company                  // from now on they are there
//   raise OnFoeQuitGame      // anything else that a server tells, with a usual example of what it says
#pragma once
#include "online/client/application_server.h"

namespace quorvel {

// Tests that need another answer hang it in: server.GetAllFriends.Answer(…). What the foe and the friends do
// comes a moment after what the player did, as it does from a real server.
class ScriptedServer : public MockApplicationServer {
 public:
  ScriptedServer();

  void Raise(const std::string& event);  // throws when there is none of that name

  std::vector<Friend> people;  // of all kinds: friends, those who ask, those who were asked

 private:
  void HaveFriends();
  void HaveBoards();
  void HaveFoe();
  void HaveLooks();
  void Soon(std::function<void()> happens);
};

}  // namespace quorvel
