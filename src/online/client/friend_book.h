// Whom the scripted server knows: who lives in our town, and what they are to the player.
#pragma once
#include "online/client/application_server_records.h"

namespace quorvel {

struct Acquaintance : Friend {
  double answersAt = 0;  // the second in which somebody who was asked says yes; 0: nobody knows

  FIELDS(Acquaintance, Friend, answersAt)
};

struct FriendConnection : Record {
  std::string friendId;
  bool isOnline = false;

  FIELDS(FriendConnection, Record, friendId, isOnline)
};

struct FriendBook : Record {
  std::vector<Acquaintance> people = Some(4);  // of all kinds: friends, those who ask, those who were asked

  static std::vector<Acquaintance> Some(int count);
  GetAllFriendsResponse Friends(double now);
  void Ask(const std::string& id, double now);
  void Accept(const std::string& id);
  void Remove(const std::string& id);

  // ---- the same for everybody ----
  static SearchPlayerResponse Search(const SearchPlayerRequest& request);  // by letters of their names
  static bool IsOnline(const std::string& id, double now);                 // they come and go

  FIELDS(FriendBook, Record, people)
};

}  // namespace quorvel
