// When notes move and when music plays: the states of a song, its start, and every interruption of it.
#pragma once
#include "engine/objects/clock.h"
#include "engine/objects/component.h"
#include "play/note_clock.h"
#include "play/stage_pause.h"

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
  static constexpr float countdown = 2;  // seconds until the music comes in, or goes on after a pause
  NoteClock clock;
  float SongTime() const;           // the position of the song; before its music starts it counts up to 0
  float undyingEndTime = 0;         // until then nothing that the player does wrong hurts
  float currentTimeMusic = 0;       // play time; notes move while it is above the next value
  int timeWaitBeforStart = 4;       // seconds; a start of play begins there
  bool isMapLoaded = false;         // the load has finished
  bool isSequenceFinished = false;  // no animation holds the start of play
  bool isGameStarted = false;
  bool canTouchedNote = true;  // not while paused
  RoutineHandle startPlayRoutine;
  StagePause stagePause;

  bool HoldsSong() const { return gameState == GameState::PLAYING || gameState == GameState::PAUSE_TUTORIAL; }
  bool IsOver() const { return gameState == GameState::GAME_OVER || gameState == GameState::PRE_GAME_OVER; }
  void Frame();

  // ---- start ----
  // Whichever comes last, the end of the intro or of the music's load, begins play. 0: notes of the chart
  // stay as they are; 1: they come; 2: also without music.
  void startGame(int mode);
  void StartPlay(bool isPause);  // after a countdown; from a pause the music goes on at once
  void BeginPlay();              // notes and music are on their way

  // ---- interruptions ----
  void PauseGame();
  void ResumeGame();
  void PauseTutorial();
  void ResumeTutorial();
  void StopPlay(GameState now);  // also a start that is on its way
  void ChangeOutput();           // headphones come or go
  // The music was set back: notes come down again, and the start of play lets them.
  void Rewind();

 private:
  void Advance(float step);
  void PauseMusic();
  Routine GoBackAndAsk();
  void AskToGoOn();
  Routine StartPlayAfterDelay(float seconds, bool isPause);

  GameController& game_;
};

}  // namespace quorvel
