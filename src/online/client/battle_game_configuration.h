// What the screens of battles hand each other: who plays against whom, and what was asked for. The lobby
// fills it; when a battle begins, its play takes a copy of the agreed part along, as every song does:
//
//   LoadGameSceneWithSong({.play = BattleGameConfiguration::Instance().MakePlay(song, difficulty)});
#pragma once
#include "catalogue/play.h"
#include "catalogue/unlock_week.h"
#include "core/singleton.h"
#include "online/client/foes.h"

namespace quorvel {

// One battle, as both sides have agreed on it.
struct Battle : Errand {
  UserPtr Foe;                     // a FoundFoe, a FakeFoe or a TrainerBot; none: nobody was found yet
  std::string GameId;              // of a live one, as the server knows it
  bool IsSwapCharacter = false;    // the player sings the opponent's side
  bool IsRankedMatch = true;       // trophies are at stake
  bool IsInvitationMatch = false;  // among friends: leaving costs nothing

  bool IsTrainerMatch() const { return std::dynamic_pointer_cast<TrainerBot>(Foe) != nullptr; }
  bool CountsForTrophies() const { return IsRankedMatch && !IsTrainerMatch(); }
  Difficulty GetFoeDifficulty() const;
};

ENUM(BattleOutcome, WIN, DRAW, LOSE)

// What has come of a battle. All of it has been booked: whoever shows it changes nothing.
struct BattleEnd {
  BattleOutcome outcome = BattleOutcome::DRAW;
  bool isCounted = true;                // the server has not answered otherwise
  int trophies = 0;                     // won or lost
  int coin = 0, coinBonus = 0;          // the player's, and how many of them are new
  float health = 0.5f;                  // the player's share of the bar
  float accuracy = 0, foeAccuracy = 0;  // in percent
};

struct BattleMatchSettings {
  bool isChosen = false;  // otherwise the player has not asked for a battle yet
  std::string songId;     // empty: any song of that week
  int week = 1;
  Difficulty difficulty = Difficulty::normal;
  std::optional<CharacterSide> character;  // for a certain song only

  static BattleMatchSettings CreateForWeek(int week, Difficulty difficulty) {
    return {.isChosen = true, .week = week, .difficulty = difficulty};
  }
  static BattleMatchSettings CreateForSong(const std::string& song, int week, Difficulty difficulty,
                                           CharacterSide character) {
    return {true, song, week, difficulty, character};
  }
};

class BattleGameConfiguration : public Singleton<BattleGameConfiguration>, public Battle {
 public:
  Jov::Online::PlayerPtr Player;  // always somebody: without a server an OfflinePlayer
  BattleMatchSettings MatchSettings;
  UnlockWeekCollection UnlockWeeks;  // what each week asks for
  BattleEnd LastEnd;                 // the screen "battle-result" shows it over the song

  static std::string PlayerId() { return Instance().Player->playerId; }
  bool IsOfflinePlayer() const { return std::dynamic_pointer_cast<OfflinePlayer>(Player) != nullptr; }
  void FillUnlockWeekCollection();                           // as the game knows it
  void ResetMatch();                                         // nobody has been found
  Play MakePlay(SongPtr song, Difficulty difficulty) const;  // the agreed battle, to be sung

  FIELDS(BattleGameConfiguration, Component)

 private:
  void Created() override;
};

}  // namespace quorvel
