// The services of the application server by which players find each other: live matches, friends, who is
// there.
#pragma once
#include "catalogue/song.h"
#include "core/servers/server_call.h"
#include "core/servers/server_records.h"
#include "core/unique_id.h"
#include "engine/objects/event.h"
#include "online/client/foes.h"

namespace quorvel {

std::string ClientVersion();  // of the game and its catalogue: both players of a match need the same

// ---- looking for a match ----

struct IMatchRequest {
  virtual ~IMatchRequest() = default;
  virtual std::string Child() const = 0;  // the queue in which it waits
  virtual std::string UserId() const = 0;
  virtual quorvel::Difficulty Difficulty() const = 0;
  virtual int Week() const = 0;
};
using MatchRequestPtr = std::shared_ptr<const IMatchRequest>;

struct MatchFindingRequest : Record, IMatchRequest {
  std::string userId;
  int avatarId = 0;
  std::string name;
  int level = 0, totalTrophy = 0, week = 0;
  quorvel::Difficulty difficulty = quorvel::Difficulty::easy;
  std::string favoriteCharacter, clientVersion = ClientVersion();

  std::string Child() const override { return "matchmaking"; }
  std::string UserId() const override { return userId; }
  quorvel::Difficulty Difficulty() const override { return difficulty; }
  int Week() const override { return week; }

  FIELDS(MatchFindingRequest, Record, userId, avatarId, name, level, totalTrophy, week, difficulty,
         favoriteCharacter, clientVersion)
};

struct CustomMatchFindingRequest : MatchFindingRequest {  // on a song of one's choice
  int songIndex = 0, character = 0;

  std::string Child() const override { return "customMatchMaking"; }

  FIELDS(CustomMatchFindingRequest, MatchFindingRequest, songIndex, character)
};

struct FreeMatchRequest : Record, IMatchRequest {  // on whatever the other one likes
  std::string identifier = NewUniqueId(), userId, gameId, invitorId, invitorName, inviteeId;
  int avatarId = 0;
  std::string name;
  int character = 0;
  std::string favoriteCharacter, clientVersion = ClientVersion();

  std::string Child() const override { return "freeMatchmaking"; }
  std::string UserId() const override { return userId; }
  quorvel::Difficulty Difficulty() const override { return quorvel::Difficulty::easy; }
  int Week() const override { return 0; }

  FIELDS(FreeMatchRequest, Record, identifier, userId, gameId, invitorId, invitorName, inviteeId, avatarId,
         name, character, favoriteCharacter, clientVersion)
};

struct OnFoundFoeResponse : Record {
  std::string userId;
  int avatarId = 0;
  std::string name;
  int level = 0, totalTrophy = 0;
  CharacterSide character = CharacterSide::Boyfriend;
  Difficulty difficulty = Difficulty::easy;
  int week = 0, songIndex = 0;
  std::string favoriteCharacter;
  int difficultyIndex = -1;

  FoundFoe ToFoundFoe(const std::string& songId) const;

  FIELDS(OnFoundFoeResponse, Record, userId, avatarId, name, level, totalTrophy, character, difficulty, week,
         songIndex, favoriteCharacter, difficultyIndex)
};

// ---- inviting somebody to one ----

struct InvitationMatchRequest : Record {
  std::string identifier = NewUniqueId(), gameId, invitorId, invitorName, inviteeId;
  int avatarId = 0, level = 0, totalTrophy = 0, week = 0, songIndex = 0;
  Difficulty difficulty = Difficulty::easy;
  int character = 0;
  std::string favoriteCharacter, clientVersion = ClientVersion();

  FIELDS(InvitationMatchRequest, Record, identifier, gameId, invitorId, invitorName, inviteeId, avatarId,
         level, totalTrophy, week, songIndex, difficulty, character, favoriteCharacter, clientVersion)
};

struct InvitationMatchResponse : InvitationMatchRequest {
  FIELDS(InvitationMatchResponse, InvitationMatchRequest)
};

// Who has come to a match, as a server may tell it. No question asks for it yet.
struct MatchPlayerGame : Record {
  std::string id;

  FIELDS(MatchPlayerGame, Record, id)
};
struct MatchPlayerResponse : Record {
  MatchPlayerGame game;
  std::string foeId;

  FIELDS(MatchPlayerResponse, Record, game, foeId)
};

// Something said in a match, as a server carries it from one to the other.
struct PlayerEmojiRequest : Record {
  std::string name, emittedAt;  // of its picture; the time

  FIELDS(PlayerEmojiRequest, Record, name, emittedAt)
};
struct FoeEmojiResponse : PlayerEmojiRequest {
  FIELDS(FoeEmojiResponse, PlayerEmojiRequest)
};

// What somebody else asks of the player. All of it is theirs: none of its numbers can be relied on.
ENUM(NotificationType, FriendInvitation, MatchInvitation)

struct INotification {
  virtual ~INotification() = default;
  virtual std::string Identifier() const = 0;
  virtual NotificationType Type() const = 0;
  virtual std::string Message() const = 0;  // to announce it
};

struct MatchInvitationNotification : Record, INotification {
  std::string identifier;
  int avatarId = 0;
  std::string invitorName, invitorId;
  int week = 0, songIndex = 0;
  std::string gameId;
  int difficulty = 0;
  int character = 0;  // of whoever invites
  std::string created;
  int level = 0, totalTrophy = 0;
  std::string clientVersion, favoriteCharacter;

  std::string Identifier() const override { return identifier; }
  NotificationType Type() const override { return NotificationType::MatchInvitation; }
  std::string Message() const override;
  DateTime CreatedAt() const;  // the earliest date there is: it does not say
  SongPtr FindSong() const;    // none: it is not in our catalogue
  FoundFoe ToFoundFoe() const;

  FIELDS(MatchInvitationNotification, Record, identifier, avatarId, invitorName, invitorId, week, songIndex,
         gameId, difficulty, character, created, level, totalTrophy, clientVersion, favoriteCharacter)
};

struct FriendInvitationNotification : Record, INotification {
  std::string identifier, invitorName, invitorId, created;

  std::string Identifier() const override { return identifier; }
  NotificationType Type() const override { return NotificationType::FriendInvitation; }
  std::string Message() const override;

  FIELDS(FriendInvitationNotification, Record, identifier, invitorName, invitorId, created)
};

// The same from the other side. Servers make it of the names that InviteFriend tells.
struct FriendInvicationRequest : Record {
  std::string identifier = NewUniqueId(), invitorId, invitorName, created;

  FIELDS(FriendInvicationRequest, Record, identifier, invitorId, invitorName, created)
};

// ---- during one: how the other sings ----

struct UpdatingPlayerScoreRequest : Record {
  int totalHit = 0, totalMiss = 0;
  int accuracy = 0;  // in hundredths of a percent
  int totalPerfect = 0, totalRewardScore = 0;
  std::string characterId;

  FIELDS(UpdatingPlayerScoreRequest, Record, totalHit, totalMiss, accuracy, totalPerfect, totalRewardScore,
         characterId)
};
using UpdatingFoeScoreResponse = UpdatingPlayerScoreRequest;

// ---- the services ----

struct IMatchMaking : ServerPart {
  using Text = std::string;

  ServerCall<void(MatchRequestPtr)> Find{this, "Find"};
  ServerCall<void()> StopLiveFinding{this, "StopLiveFinding"};
  MatchRequestPtr CurrentRequest;  // none: nobody is looked for

  ServerCall<void(Text gameId, Text foeId)> ListenInGame{this, "ListenInGame"};
  ServerCall<void(Text gameId, Text playerId)> SendReadyToStartGame{this, "SendReadyToStartGame"};
  ServerCall<void(Text gameId, Text playerId, UpdatingPlayerScoreRequest)> UpdateScore{this, "UpdateScore"};
  ServerCall<void(Text emoji, Text gameId, Text playerId)> SendEmoji{this, "SendEmoji"};
  ServerCall<void(Text gameId, Text playerId)> PauseGame{this, "PauseGame"};
  ServerCall<void(Text gameId, Text playerId)> ResumeGame{this, "ResumeGame"};
  ServerCall<void(Text gameId, Text playerId)> QuitGame{this, "QuitGame"};
  // Answered once the server knows how the player has sung.
  ServerCall<Arrived(Text gameId, Text foeId, Text playerId)> FinishGame{this, "FinishGame"};

  ServerCall<void(Text playerId)> ListenToInvitation{this, "ListenToInvitation"};
  ServerCall<void(InvitationMatchRequest)> InviteOtherPlayer{this, "InviteOtherPlayer"};
  ServerCall<void(Text playerId, Text inviteeId)> CancelInvitation{this, "CancelInvitation"};
  ServerCall<void(Text gameId, Text invitorId, Text inviteeId, Text characterId)> AcceptInvitation{
      this, "AcceptInvitation"};
  ServerCall<void(Text invitorId, Text inviteeId)> RemoveInvitation{this, "RemoveInvitation"};
  ServerCall<void()> Reset{this, "Reset"};

  Event<const Text& /*gameId*/, const OnFoundFoeResponse&> OnFoundFoe;
  Event<> OnFoeReadyToStartGame, OnStartingGame;
  Event<const UpdatingFoeScoreResponse&> OnFoeScoreUpdated;
  Event<const Text& /*emoji*/> OnFoeEmoji;
  Event<> OnFoePauseGame, OnFoeResumeGame, OnFoeQuitGame, OnGameFinished;
  Event<const std::vector<MatchInvitationNotification>&> OnMatchInvitations;
  Event<const InvitationMatchRequest&> OnMatchInvitationDeclined;
  // Whom the player invites has done the same before: that one counts.
  Event<const MatchInvitationNotification&> OnInvitationCrossed;
  // One is no longer meant. No server of ours tells it: OnMatchInvitations lists those that are left.
  Event<const MatchInvitationNotification&> OnMatchInvitationTakenBack;
};

struct IFriendship : ServerPart {
  using Text = std::string;

  ServerCall<void(Text playerId)> ListenToInvitation{this, "ListenToInvitation"};
  ServerCall<void(Text friendId)> ListenToFriendConnection{this, "ListenToFriendConnection"};
  ServerCall<void(Text playerId, Text playerName, Text friendId)> InviteFriend{this, "InviteFriend"};
  ServerCall<void(Text inviteeId, Text invitorId)> DeleteFriendInvitation{this, "DeleteFriendInvitation"};
  ServerCall<void()> Reset{this, "Reset"};

  Event<const std::vector<FriendInvitationNotification>&> OnFriendInvitations;
  Event<const Text& /*friendId*/, bool /*isOnline*/> OnFriendConnectionChanged;
};

struct IAuthentication : ServerPart {
  ServerCall<void()> Authenticate{this, "Authenticate"};
  ServerCall<void()> Reset{this, "Reset"};

  Event<> OnAuthenticationFailed;
  Event<const std::string& /*playerId*/> OnAuthenticated;
};

// Files that a server keeps for the player.
struct IRemoteStorage : ServerPart {
  using Text = std::string;

  ServerCall<Arrived(Text path)> Delete{this, "Delete"};
  ServerCall<Text(Text path)> Read{this, "Read"};
  ServerCall<Text(Text folder, Text path, Text bytes)> Write{this, "Write"};  // tells the path
};

// What others see of where the player is.
struct Statement : Record {
  bool isOnline = false;
  std::string playerId, roomId, botId;
  bool outOfMatch = false;

  FIELDS(Statement, Record, isOnline, playerId, roomId, botId, outOfMatch)
};
struct IStatement : ServerPart {
  ServerCall<void()> BroadcastOnline{this, "BroadcastOnline"};
  ServerCall<void(std::string roomId)> UpdateRoom{this, "UpdateRoom"};
  ServerCall<void()> LeaveRoom{this, "LeaveRoom"};
  ServerCall<void()> OutOfMatch{this, "OutOfMatch"};
};

}  // namespace quorvel
