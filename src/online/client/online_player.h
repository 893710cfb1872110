// Players as battles, friends and the application server know them. Names and order of the fields are the
// server's.
#pragma once
#include "charts/battle_notes.h"
#include "core/difficulty.h"
#include "core/values/main_storage.h"

namespace quorvel {

// Whose part somebody sings: the player's, or that of the opponent.
ENUM(CharacterSide, Boyfriend, Opponent)

constexpr CharacterSide OtherSide(CharacterSide side) { return CharacterSide(1 - int(side)); }

struct BaseUser : Record {
  // What somebody is to the player.
  static constexpr const char *Foe = "Foe", *Friend = "Friend", *MainUser = "MainUser",
                              *OfflineMainUser = "OfflineMainUser",
                              *RoomPlayer = "RoomPlayer";  // who only shares a room with them

  int avatarId = 0;
  std::string avatarIdText;  // of a picture of the player's own
  std::string name;
  int totalTrophy = 0, level = 0;
  std::string favoriteCharacter;

  virtual ~BaseUser() = default;
  virtual std::string Id() const { return ""; }
  virtual std::string Type() const { return ""; }
  virtual int TotalTrophy() const { return totalTrophy; }
  bool IsSelectedCharacter() const;  // one of their own, not a usual one
  static std::string LocalName() { return MainStorage::GetPlayerName(); }

  FIELDS(BaseUser, Record, avatarId, avatarIdText, name, totalTrophy, level, favoriteCharacter)
};
using UserPtr = std::shared_ptr<BaseUser>;

struct Friend : BaseUser {
  enum { asks, wasAsked, isOne };  // to be a friend
  std::string friendId;
  int relationship = asks;

  std::string Id() const override { return friendId; }
  std::string Type() const override { return BaseUser::Friend; }

  FIELDS(Friend, BaseUser, friendId, relationship)
};

// How a song of a battle was sung.
struct SongTrophy : Record {
  std::string songId, playerId, roomId;  // the battle's own: a server counts each one once
  float accuracy = 0, perfectRate = 0, goodRate = 0, coolRate = 0;
  int highestTrophy = 0;
  std::string updatedDate;
  float health = 0;
  Difficulty difficulty = Difficulty::easy;
  int character = 0;
  std::vector<NoteMilestone> noteMilestones;
  std::vector<RecordingNote> recordingNotes;

  FIELDS(SongTrophy, Record, songId, playerId, roomId, accuracy, perfectRate, goodRate, coolRate,
         highestTrophy, updatedDate, health, difficulty, character, noteMilestones, recordingNotes)
};

// The same for hosted functions, which take the notes as a text.
struct SongTrophyFireBaseRequest : Record {
  explicit SongTrophyFireBaseRequest(const SongTrophy& song);
  std::string songId, playerId, roomId;
  float accuracy = 0, perfectRate = 0, goodRate = 0, coolRate = 0;
  int highestTrophy = 0;
  std::string updatedDate;
  float health = 0;
  int difficulty = 0, character = 0;
  std::string notes;  // a NoteCollection

  FIELDS(SongTrophyFireBaseRequest, Record, songId, playerId, roomId, accuracy, perfectRate, goodRate,
         coolRate, highestTrophy, updatedDate, health, difficulty, character, notes)
};

// What a player has won in battles. Coins are the same everywhere: the wallet has them.
struct PlayerTrophy : Record {
  std::string playerId;
  int totalTrophy = 0;
  int maxWeek = 0;  // that the server has opened
  std::vector<SongTrophy> songTrophies;

  static int Coin();
  int MaxWeek() const;  // with those that the story has opened, and none that the game does not have

  FIELDS(PlayerTrophy, Record, playerId, totalTrophy, maxWeek, songTrophies)
};

struct MatchFindingRequest;
struct CustomMatchFindingRequest;
struct FreeMatchRequest;

namespace Jov::Online {

struct PlayerStatus : Record {  // what a player is doing
  std::string value;

  static PlayerStatus FreePlay();
  bool operator==(const PlayerStatus& other) const { return value == other.value; }

  FIELDS(PlayerStatus, Record, value)
};

struct Player : BaseUser {  // of this device
  std::string playerId = "temp_id", created;
  int availableCoinAds = 0;  // for how many more ads there are coins
  PlayerTrophy playerTrophy;
  PlayerStatus Status = PlayerStatus::FreePlay();

  std::string Id() const override { return playerId; }
  std::string Type() const override { return MainUser; }
  int TotalTrophy() const override { return playerTrophy.totalTrophy; }
  bool Equals(const Player& other) const { return playerId == other.playerId; }
  std::string ToString() const;           // for the log
  std::string FavoriteCharacter() const;  // one of their own who sings for them; empty: the usual one does

  virtual void Initialize();            // as this device
  void RefreshFavoriteCharacter();      // who sings for the player now
  bool IsUnlockedWeek(int week) const;  // for battles: by the story, by trophies, or paid

  MatchFindingRequest CreateMatchFindingRequest(Difficulty difficulty, int week);
  CustomMatchFindingRequest CreateCustomMatchFindingRequest(Difficulty difficulty, int week, int songIndex,
                                                            CharacterSide character);
  FreeMatchRequest CreateFreeMatchRequest();

  FIELDS(Player, BaseUser, playerId, created, availableCoinAds, playerTrophy, Status)
};
using PlayerPtr = std::shared_ptr<Player>;

}  // namespace Jov::Online

// While no server knows the player, the story says how far battles are open.
struct OfflinePlayer : Jov::Online::Player {
  OfflinePlayer();

  std::string Type() const override { return OfflineMainUser; }
  void Initialize() override;
};

}  // namespace quorvel
