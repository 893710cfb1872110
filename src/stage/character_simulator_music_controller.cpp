/*
 * Lets a level run on simulated time: LoadMusic starts the game at once, Frame adds its step while
 * isSimulating holds, and the song is over once the time has passed totalTimePlay.
 */
#include "stage/character_simulator_music_controller.h"

#include "core/debug_log.h"
#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(CharacterSimulatorMusicController)

bool CharacterSimulatorMusicController::Init(const Play& play, Ref<SongClockOwner> owner) {
  if (!MusicController::Init(play, owner)) return false;
  // One second after the end of the last box, which takes the boxes to be in order of time: an end
  // at 90 gives 91.
  totalTimePlay = levelData->boxes.empty() ? 0 : levelData->boxes.back()->end_time() + 1;
  return true;
}

void CharacterSimulatorMusicController::LoadMusic() {
  canStartGame = canGenerateNextNote = true;
  DebugLog::Log("SongAudioLoadFinished");
  gameController->startGame(1);
  beatIndex = 0;
}

void CharacterSimulatorMusicController::Frame() {
  MusicController::Frame();
  if (isSimulating) simulatedTime += Time().step;
}

}  // namespace quorvel
