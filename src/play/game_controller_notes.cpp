// What a way to play can replace of notes and hits, and what holds when it does not.
#include "lanes/note_object.h"
#include "play/game_controller.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== the screen ====
void GameController::FitCameraToScreen() { lanes.FitCameraToScreen(); }
void GameController::OnSizeChange(float before, float now) { lanes.OnSizeChange(before, now); }
void GameController::SetupMapLayer() { lanes.SetupMapLayer(); }
// Asks for one board at a time and changes nothing, being const. UpdateTapAreaPosition below is
// the one that may move things, by the seconds it is given.
float GameController::CalculateTapAreaPositionY(const Board& board) const {
  return lanes.CalculateTapAreaPositionY(board);
}
void GameController::UpdateTapAreaPosition(float seconds) { lanes.UpdateTapAreaPosition(seconds); }

// ==== notes ====
void GameController::PreCachedPrefab() { notes.PreCachedPrefab(); }
// The delay is read from the song clock at each call and not stored here, so a change of it holds
// from the next call on.
float GameController::GetNoteTimeOffset() const { return flow.clock.NoteDelay(); }
void GameController::resetSpeed() { notes.resetSpeed(); }
// A note gets through only while isTriggerPerfect is unset. Later calls for it return at once, so
// neither the music, the camera nor the note itself is told again.
void GameController::OnBoxTriggerPrefectLine(BoxBase& note) {
  if (note.isTriggerPerfect) return;
  // True only if this note and the one before it are both untouched. A note without a previousBox
  // never counts as left out, so one missed note with nothing before it does not reach the volume
  // call.
  bool isLeftOut = !note.isTouched && note.previousBox && !note.previousBox->isTouched;
  // Either the controller or its player may be absent. Then only the volume call is skipped, and
  // the camera and the note still get their turn.
  if (isLeftOut && musicController && musicController->musicPlayer)
    musicController->musicPlayer->SetVolume(true, 0);
  // The camera looks at the note before OnTriggerPerfect changes its state.
  camera.CheckFocusCharacterChange(note);
  note.OnTriggerPerfect();
}

// ==== presses ====
void GameController::HandleTouch() { taps.Frame(); }
// In the half of the screen where the targets of its board are.
bool GameController::IsPressLine(const Press& press) const { return press.at.y * press.board->tapY >= 0; }
int GameController::GetLanePress(const Board& board, float x) const { return board.NearestLane(x); }
// Keeps where the press is across the lanes and takes the height from its board: a press at (1.5,
// -3) on a board with lineY -4 gives (1.5, -4). The press must have a board.
Vec2 GameController::ToPerfectLinePosition(const Press& press) const {
  return {press.at.x, press.board->lineY};
}
// A press in the other half is ignored: with tapY -4, a press at y = -3 gives 12 and counts, one
// at y = 2 gives -8 and does not. The note receives the song time stored in the press, not the
// time at which this runs.
void GameController::HandleTouchOnNote(BoxBase& note, const Press& press) {
  if (IsPressLine(press)) note.touchedBox(press.songTime);
}

// ==== the way of a hit ====
void GameController::TruePressButton(bool isOpponent) { hits.TruePressButton(isOpponent); }
// Takes the hit by a reference that can be changed, while the methods below take it as const.
void GameController::PlayBoxTouchedEffectText(Hit& hit) { scoring.PlayBoxTouchedEffectText(hit); }
Ref<Object> GameController::GetTextScoreBonusEffect(const Hit& hit) {
  return scoring.GetTextScoreBonusEffect(hit);
}
void GameController::updateScore(const Hit& hit) { scoring.updateScore(hit); }
void GameController::HandleTouchSuccessNote(const Hit& hit) { hits.HandleTouchSuccessNote(hit); }
void GameController::MissPressButton(const Hit& hit) { hits.MissPressButton(hit); }
void GameController::MissNote(const Hit& hit) { hits.MissNote(hit); }
void GameController::ProcessMiss(const Hit& hit) { hits.ProcessMiss(hit); }
// The end itself is no longer covered: with undyingEndTime 42.5 the player is spared at 42.4 and
// not at 42.5. It is measured in the time that GetCurrentTimePlay gives.
bool GameController::IsUnDying() const { return GetCurrentTimePlay() < death.undyingEndTime; }

// ==== what a press looks like ====
void GameController::PlayTouchAnim(const Board& board, int lane) { answers.PlayTouchAnim(board, lane); }
void GameController::PlayTouchAnimMiss(const Board& board, int lane) {
  answers.PlayTouchAnimMiss(board, lane);
}
void GameController::StartLoopTouchAnim(const Board& board, int lane) {
  answers.StartLoopTouchAnim(board, lane);
}
void GameController::StopLoopTouchAnime(const Board& board, int lane) {
  answers.StopLoopTouchAnime(board, lane);
}
void GameController::addTouchEffect(const BoxBase& note, bool remember) {
  answers.addTouchEffect(note, remember);
}

// ==== the looks that the player has chosen ====
Routine GameController::LoadCountDownSkin(Ref<MapData> map) { return looks.LoadCountDownSkin(map); }
// These methods are no coroutines themselves. They return the routine that looks made, so waiting
// for it is up to the caller.
Routine GameController::LoadNoteSkin() { return looks.LoadNoteSkin(); }
Routine GameController::LoadTouchEffectSkin() { return looks.LoadTouchEffectSkin(); }
Routine GameController::LoadHealthBarSkin(Ref<MapData> map) { return looks.LoadHealthBarSkin(map); }
Routine GameController::LoadComboTextSkin(Ref<MapData> map) { return looks.LoadComboTextSkin(map); }
Routine GameController::LoadComboTurnTextSkin() { return looks.LoadComboTurnTextSkin(); }
// Goes to health, unlike its neighbours, which go to looks.
void GameController::ReplaceHealthBar(Object& look) { health.ReplaceHealthBar(look); }
void GameController::ApplyCustomTimeBar() { looks.ApplyCustomTimeBar(); }
void GameController::ChangeTapArea(Object& look) { looks.ChangeTapArea(look); }
void GameController::SetTapAreaTransparent() { looks.SetTapAreaTransparent(); }

}  // namespace quorvel
