// What happens when health runs out: the last song of the stage, the offer to come back, and coming back.
#pragma once
#include "core/quorvel.h"

namespace quorvel {

class GameController;

class Death {
 public:
  explicit Death(GameController& game) : game_(game) {}

  int numRevival = 0;  // in this song

  void PreGameOver();
  void StartLoseSequence();
  void OnLoseAnimationsFinished();
  void ShowGameOver();
  void CheckAndShowRevivalPopup();
  void gameOver();  // for good

  void Revival(bool half);        // of full health
  void ResumeGameAndGetReward();  // after a watched ad

 private:
  void EndTelling();
  void GoBack();  // the song, by a few seconds; then play starts again, unless it is paused before

  GameController& game_;
  bool isTold_ = false;  // the stage shows what it was
};

}  // namespace quorvel
