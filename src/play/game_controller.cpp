/*
 * Puts the controller of the current song where other code can find it, and hands requests on to
 * what carries them out. Created stores this object in two static places, so it has to run before
 * anyone looks for the song there. Beginning to play goes to flow, loading a scene by name goes to
 * Scenes, and a won song goes through ShowWinResult to GoToResultScreen.
 */
#include "play/game_controller.h"

#include "engine/objects/log.h"
#include "engine/objects/scene.h"

namespace quorvel {

REGISTER(GameController, PauseGame, ResumeGame)

void GameController::Created() {
  // Both are shared by the whole program: a controller created later takes the place of an earlier
  // one in THIS and in Running alike.
  THIS = this;
  SongPlay::Running = this;
}
void GameController::Started() {}
void GameController::Frame() {}
void GameController::Destroyed() {}

void GameController::BeginPlay() { flow.BeginPlay(); }
void GameController::OnAudioConfigurationChanged(bool) {}
void GameController::PauseGame() {}
void GameController::ResumeGame() {}

void GameController::initGame(SongPtr, const std::string&, int) {}
void GameController::CheckCustomSong() {}
void GameController::LoadConfig() {}
void GameController::LoadNoteTimeDelayConfig() {}
void GameController::LoadDifficultyConfig(Difficulty) {}
Routine GameController::LoadMapData(SongPtr) { return {}; }
Routine GameController::LoadMap(SongPtr) { return {}; }
void GameController::AddTick(MapData&) {}
void GameController::StartAnimationEnd() {}

void GameController::SkipTime(float) {}
void GameController::DebugGameOver() {}
void GameController::DebugNextGame(int) {}

void GameController::PreGameOver() {}
void GameController::StartLoseSequence() {}
void GameController::ShowGameOver() {}
void GameController::Revival(bool) {}
void GameController::ResumeGameAndGetReward() {}
void GameController::gameOver() {}

void GameController::EndSong() {}
void GameController::OnEndAnimationsFinished() {}
// GoToResultScreen is virtual, so a way to play that replaces it gets won songs too, without
// replacing this.
void GameController::ShowWinResult() { GoToResultScreen(GameResultType::WIN); }
void GameController::GoToResultScreen(GameResultType) {}
SongPtr GameController::GetNextSong() { return nullptr; }
void GameController::NextLevel() {}
void GameController::StartLoadNextLevel() {}
void GameController::GoToHome() {}

float GameController::GetCurrentTimePlay() const { return 0; }
int GameController::CurrentStep() const { return 0; }
int GameController::CurrentBeat() const { return 0; }
void GameController::HandleEvent(const JOV::NoteEventItem&) {}
void GameController::LoadScene(const std::string& name) { Scenes::Load(name); }

}  // namespace quorvel
