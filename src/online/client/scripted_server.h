// An application server with company, for tests and developers: some friends, a foe who sings along, singers
// whom no game has, and our songs as if players had shared them (tools/serve has the files).
//
//   company                  // from now on they are there
//   company 1000             // so many friends; 0: none yet
//   raise OnFoeQuitGame      // anything else that a server tells, with a usual example of what it says
//   raise OnFoeScoreUpdated accuracy=9000 totalHit=12   // or something unusual
//   raise OnMatchInvitations invitorName=Bo week=99     // one more; "none" takes all of them back
#pragma once
#include <set>

#include "core/servers/envelope.h"
#include "online/client/application_server.h"
#include "online/client/friend_book.h"

namespace quorvel {

// Tests that need another answer hang it in: server.GetAllFriends.Answer(…). What the foe and the friends do
// comes a moment after what the player did, as it does from a real server.
class ScriptedServer : public MockApplicationServer {
 public:
  ScriptedServer();
  // An event by its name, and what differs from the usual example of what it tells; a value that comes alone
  // is called "value". Throws when there is no such event.
  void Raise(const DictionaryRecord& event);

  FriendBook book;
  std::vector<MatchInvitationNotification> matchInvitations;  // to the player
  std::vector<FriendInvitationNotification> friendInvitations;

 private:
  void HaveFriends();
  void TellWhetherOnline(const std::string& friendId, bool goesOn);
  void HaveBoards();
  void HaveFoe();
  void HaveInvitations();
  void HaveLooks();
  static SongCharacter Prize();
  void Soon(std::function<void()> happens, float seconds = 0.5f);

  std::set<std::string> watched_;  // friends whose coming and going somebody wants to know
};

}  // namespace quorvel
