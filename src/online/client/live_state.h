// What two games tell each other over our servers while they look for each other and battle. Every exchange
// carries all that one of them has to say, and brings back all that the other one said last. So an exchange
// may be lost, and the servers may start anew: the next one tells everything again.
#pragma once
#include "online/client/match_making.h"

namespace quorvel {

struct SaidEmoji : Record {
  int number = 0;  // of all that were said in this battle
  std::string name;

  FIELDS(SaidEmoji, Record, number, name)
};

// A battle as one of its two players stands in it.
struct LiveBattle : Record {
  static constexpr std::size_t mostEmojis = 8;  // the latest ones

  std::string gameId, foeId;  // empty: there is none
  bool isReady = false, isPaused = false, isFinished = false;
  UpdatingPlayerScoreRequest score;
  std::vector<SaidEmoji> emojis;

  bool Is(const LiveBattle& other) const { return !gameId.empty() && gameId == other.gameId; }

  FIELDS(LiveBattle, Record, gameId, foeId, isReady, isPaused, isFinished, score, emojis)
};

struct LiveState : Record {
  static constexpr std::size_t mostDeclined = 8, mostFriends = 100;

  std::string playerId;
  std::int64_t run = 0, count = 0;  // when the game was started, and which exchange of it this is

  std::string queue;  // in which somebody is looked for; empty: nobody is
  CustomMatchFindingRequest search;
  InvitationMatchRequest invitation;  // without a game: nobody is invited
  std::vector<std::string> declined;  // the games to which the player does not want to come
  std::vector<std::string> friends;   // who shall be seen coming and going

  LiveBattle battle;  // whoever no longer names it has left it

  bool Invites(const std::string& player) const {
    return !invitation.gameId.empty() && invitation.inviteeId == player;
  }
  // The other one need not be there yet.
  bool IsLooking() const { return !queue.empty() || !invitation.gameId.empty(); }

  FIELDS(LiveState, Record, playerId, run, count, queue, search, invitation, declined, friends, battle)
};

struct LiveAnswer : Record {
  static constexpr std::size_t mostInvitations = 10;

  std::string foundGameId;  // somebody else looks for a battle, too: they can meet there
  OnFoundFoeResponse found;
  bool isDeclined = false;              // the invitation
  MatchInvitationNotification crossed;  // whom the player invites has done the same before

  LiveBattle foe;  // the battle as the other one stands in it; without a game: nobody has come yet
  bool hasFoeLeft = false;

  std::vector<MatchInvitationNotification> invitations;
  std::vector<FriendInvitationNotification> friendInvitations;
  std::vector<std::string> friendsThere;

  FIELDS(LiveAnswer, Record, foundGameId, found, isDeclined, crossed, foe, hasFoeLeft, invitations,
         friendInvitations, friendsThere)
};

}  // namespace quorvel
