// A song that was sung to its end: what it has earned is kept at once, then the stage says goodbye, and the
// result follows.
#pragma once
#include "play/data_transaction.h"

namespace quorvel {

class GameController;

class SongEnd {
 public:
  explicit SongEnd(GameController& game) : game_(game) {}

  void EndSong();
  void SkipSong();  // without having sung it
  void OnEndAnimationsFinished();
  void GoToResultScreen(GameResultType outcome);

 private:
  void AddGoodbye();

  GameController& game_;
};

}  // namespace quorvel
