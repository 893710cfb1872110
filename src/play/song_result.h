// What stays of a song when it is over: its record for the next screens, the player's grade, coins and
// tickets.
#pragma once
#include "catalogue/play.h"
#include "play/data_transaction.h"

namespace quorvel {

class GameController;

class SongResult {
 public:
  explicit SongResult(GameController& game) : game_(game) {}

  std::shared_ptr<MatchRecorder> record;

  void Keep(GameResultType outcome);  // only the first time: nobody is paid twice for one song

  // ---- the steps of it ----
  void Prepare(GameResultType outcome);
  void FillGameResult(GameResultType outcome);
  static std::optional<WonWeek> WinSong();  // and pays for the week that it ends
  // If it is the player's best, the list of songs celebrates it.
  static void KeepGrade(const std::string& song, const Play& play);
  void GrantCoinBonus(GameResultType outcome);
  int CalculateCoinBonus(GameResultType outcome) const;
  static int GetDefaultSongCoins(Difficulty difficulty);
  void RollGachaReward(GameResultType outcome);

  // ---- where achievements hear of it from the song itself, and not from its result scene ----
  void PushFinished() const;
  void PushFailed() const;

 private:
  void Grade(GameResultType outcome);

  GameController& game_;
  MatchRecorderPtr kept_;  // the song that has been paid
};

}  // namespace quorvel
