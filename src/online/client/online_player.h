// Players as battles, friends and the application server know them. Names and order of the fields are the
// server's.
#pragma once
#include "charts/battle_notes.h"
#include "core/modes.h"

namespace quorvel {

struct BaseUser : Record {
  int avatarId = 0;
  std::string avatarIdText;  // of a picture of the player's own
  std::string name;
  int totalTrophy = 0, level = 0;
  std::string favoriteCharacter;

  FIELDS(BaseUser, Record, avatarId, avatarIdText, name, totalTrophy, level, favoriteCharacter)
};

// Whom one meets in a battle.
struct FoundFoe : BaseUser {
  std::string id;
  Difficulty difficulty = Difficulty::easy;
  int character = 0;  // 0: sings the player's side, 1: the opponent's
  std::string songId;

  FIELDS(FoundFoe, BaseUser, id, difficulty, character, songId)
};

struct Friend : BaseUser {
  std::string friendId;
  int relationship = 0;  // 0: asks to be one, 1: was asked, 2: is one

  FIELDS(Friend, BaseUser, friendId, relationship)
};

// How a song of a battle was sung.
struct SongTrophy : Record {
  std::string songId, playerId;
  float accuracy = 0, perfectRate = 0, goodRate = 0, coolRate = 0;
  int highestTrophy = 0;
  std::string updatedDate;
  float health = 0;
  Difficulty difficulty = Difficulty::easy;
  int character = 0;
  std::vector<NoteMilestone> noteMilestones;
  std::vector<RecordingNote> recordingNotes;

  FIELDS(SongTrophy, Record, songId, playerId, accuracy, perfectRate, goodRate, coolRate, highestTrophy,
         updatedDate, health, difficulty, character, noteMilestones, recordingNotes)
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

namespace Jov::Online {

struct Player : BaseUser {  // of this device
  std::string playerId = "temp_id", created;
  int availableCoinAds = 0;  // for how many more ads there are coins
  PlayerTrophy playerTrophy;

  FIELDS(Player, BaseUser, playerId, created, availableCoinAds, playerTrophy)
};
using PlayerPtr = std::shared_ptr<Player>;

}  // namespace Jov::Online

// What the screens of battles hand each other.
struct BattleGameConfiguration {
  static inline Jov::Online::PlayerPtr Player;  // none before the first battle
  static std::string PlayerId();                // as servers know it, also before
};

}  // namespace quorvel
