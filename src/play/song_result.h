// What stays of a song when it is over: its record for the next screens, the player's grade, and the coins.
#pragma once
#include "play/data_transaction.h"

namespace quorvel {

class GameController;

class SongResult {
 public:
  explicit SongResult(GameController& game) : game_(game) {}

  std::shared_ptr<MatchRecorder> record;

  void Keep(GameResultType outcome);  // only the first time: nobody is paid twice for one song
  void Prepare(GameResultType outcome);
  void GrantCoinBonus(GameResultType outcome);
  int CalculateCoinBonus(GameResultType outcome) const;
  static int GetDefaultSongCoins(Difficulty difficulty);

 private:
  void FillGameResult(GameResultType outcome);
  void Grade(GameResultType outcome);

  GameController& game_;
  MatchRecorderPtr kept_;  // the song that has been paid
};

}  // namespace quorvel
