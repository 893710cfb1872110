// When notes move and when music plays: the states of a song, its start, and every interruption of it.
#pragma once
#include "engine/objects/component.h"
#include "play/note_clock.h"

namespace quorvel {

class GameController;

// Its numbers are known to stages.
ENUM(GameState,
     PREPARING,       // loading, or about to start or go on
     PLAYING,         // clocks advance, notes move, touches count
     PAUSE,           // by the player
     GAME_OVER,       // health ran out: the death sequence and the offers to come back
     PRE_GAME_OVER,   // play has stopped for good: the song has ended, or the player leaves it
     PAUSE_TUTORIAL)  // the tutorial holds the song; touches still count

class PlayFlow {
 public:
  explicit PlayFlow(GameController& game) : game_(game) {}

  GameState gameState = GameState::PREPARING;
  NoteClock clock;
  float currentTimeMusic = 0;       // play time; notes move while it is above the next value
  int timeWaitBeforStart = 4;       // seconds; a start of play begins there
  bool isMapLoaded = false;         // the load has finished
  bool isSequenceFinished = false;  // no animation holds the start of play
  bool isGameStarted = false;
  bool canTouchedNote = true;  // not while paused
  RoutineHandle startPlayRoutine;

  void BeginPlay();  // notes and music are on their way

 private:
  GameController& game_;
};

}  // namespace quorvel
