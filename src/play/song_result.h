// What stays of a song when it is over: its outcome for the next screens, the player's grade, coins and
// tickets.
#pragma once
#include "play/data_transaction.h"

namespace quorvel {

class GameController;

class SongResult {
 public:
  explicit SongResult(GameController& game) : game_(game) {}

  PlayOutcomePtr outcome;            // of the song that is sung
  const PlayOutcome& SoFar() const;  // brought up to date, for challenges that follow it while it is sung

  void Begin();
  void AddScore() const;             // to the run and to the player's best
  void KeepScore() const;            // the latter only: the song may still go on
  void Keep(GameResultType result);  // only the first time: nobody is paid twice for one song

  // ---- the steps of it ----
  void Prepare(GameResultType result);
  void FillGameResult(GameResultType result);
  static std::optional<WonWeek> WinSong();  // and pays for the week that it ends
  static void KeepGrade(const PlayOutcomePtr& outcome);
  void GrantCoinBonus(GameResultType result);
  int CalculateCoinBonus(GameResultType result) const;
  static int GetDefaultSongCoins(Difficulty difficulty);
  void RollGachaReward(GameResultType result);

  // ---- told to achievements, who book it in the same frame ----
  void PushFinished() const;
  void PushFailed() const;

 private:
  void PrepareFirstSong(GameResultType result);
  void Grade();

  GameController& game_;
  PlayOutcomePtr kept_;  // of the song that has been paid
};

}  // namespace quorvel
