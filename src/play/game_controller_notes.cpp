// What a way to play can replace of lanes and notes, and what holds when it does not.
#include "play/game_controller.h"
#include "play/lane_target.h"
#include "play/note_object.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== lanes and the layout of the screen ====
bool GameController::IsReverseLayout() const { return isNoteDownToUp || isTwoVimmerMode; }
bool GameController::IsHasNoteDownToUp() const { return isNoteDownToUp || isTwoVimmerMode; }
Ref<Object> GameController::GetPerfectArea(bool upward) const {
  return upward && tTapArea2 ? tTapArea2 : tTapArea;
}
Vec3 GameController::GetPerfectAreaPosition(bool upward) const {
  return upward && tTapArea2 ? lanes.tTapArea2Position : lanes.tTapAreaPosition;
}
void GameController::SetPerfectArea() {}
Vec3 GameController::ToPerfectLinePosition(Vec3 position) const {
  return {position.x, GetPerfectAreaPosition(isNoteDownToUp).y, position.z};
}
GameController::Objects GameController::GetDefaultBoxPos(bool upward, bool) const {
  return upward && !defaulBoxPos2.empty() ? defaulBoxPos2 : defaulBoxPos;
}
Ref<Object> GameController::GetBoxsContainer(bool upward) const {
  return upward && boxsContainer2 ? boxsContainer2 : boxsContainer;
}
Vec3 GameController::GetBoxesContainerPosition(bool upward) const {
  return Lanes::WhereIs(GetBoxsContainer(upward));
}
void GameController::FitCameraToScreen() { lanes.FitCameraToScreen(); }
void GameController::OnSizeChange(float before, float now) { lanes.OnSizeChange(before, now); }
void GameController::SetupMapLayer() { lanes.SetupMapLayer(); }
void GameController::ResetTapAreaLayer() { lanes.ResetTapAreaLayer(); }
float GameController::CalculateTapAreaPositionY() const { return lanes.CalculateTapAreaPositionY(); }
void GameController::LoadTapAreaPositionConfig() { lanes.LoadTapAreaPositionConfig(); }
void GameController::UpdateTapAreaPosition(float seconds) { lanes.UpdateTapAreaPosition(seconds); }

// ==== notes ====
void GameController::PreCachedPrefab() { notes.PreCachedPrefab(); }
void GameController::GenerateNextNotes(bool mirror) { notes.GenerateNextNotes(mirror); }
GameController::BoxRef GameController::GenerateBox(NotePtr note, float startTime, float length, float size,
                                                   bool isPlayer, int noteId, bool stacked, bool isShowNote,
                                                   const std::string& tag, int midi) {
  return notes.GenerateBox(note, startTime, length, size, isPlayer, noteId, stacked, isShowNote, tag, midi);
}
Ref<Object> GameController::GetBoxObject(float length, int noteId, const std::string& tag, bool isPlayer) {
  return notes.GetBoxObject(length, noteId, tag, isPlayer);
}
float GameController::GetNoteTimeOffset() const { return flow.clock.NoteDelay(); }
bool GameController::IsOpNoteSameWithPlayer() const { return isTwoVimmerMode; }
void GameController::MoveBoxesContainer() { notes.MoveBoxesContainer(); }
void GameController::RepositionBoxes() { notes.RepositionBoxes(); }
void GameController::resetSpeed() { notes.resetSpeed(); }
void GameController::ResetPlayState(bool destroy) { notes.Reset(destroy); }

// ==== when a note has come to a line ====
bool GameController::isTriggerPerfect(BoxBase& note) {
  if (!IsBoxOverLine(note, 0)) return false;
  OnBoxTriggerPrefectLine(note);
  return true;
}
bool GameController::IsBoxOverLine(const BoxBase& note, float margin) const {
  return note.Way().Past(note.boxPosition.y, GetPerfectAreaPosition(note.isNoteDownToUp).y) >= margin;
}
bool GameController::isTriggerEnterTop(const BoxBase& note) const {
  return note.Way().Past(note.boxPosition.y, lanes.topLinePosition.y) >= 0;
}
bool GameController::isTriggerEnterBottom1(const BoxBase& note) const {
  return note.Way().Past(note.boxPosition.y, lanes.ExitLine(note.isNoteDownToUp)) >= 0;
}
bool GameController::isTriggerExitBottom1(const BoxBase& note) const {
  return note.Way().Past(note.boxPosition.y, lanes.ExitLine(note.isNoteDownToUp)) >= note.sizeY;
}
void GameController::OnBoxTriggerPrefectLine(BoxBase& note) {
  if (note.isTriggerPerfect) return;
  bool isLeftOut = !note.isTouched && note.previousBox && !note.previousBox->isTouched;
  if (isLeftOut && musicController && musicController->musicPlayer)
    musicController->musicPlayer->SetVolume(true, 0);
  note.OnTriggerPerfect();
}

// ==== what a press looks like ====
void GameController::PlayTouchAnim(int lane, bool upward) {
  if (auto target = lanes.Target(lane, upward)) target->Hit();
}
void GameController::PlayTouchAnimMiss(int lane, bool upward) {
  if (auto target = lanes.Target(lane, upward)) target->Miss();
}
void GameController::StartLoopTouchAnim(int lane, bool upward) {
  if (auto target = lanes.Target(lane, upward)) target->Hold(true);
}
void GameController::StopLoopTouchAnime(int lane, bool upward) {
  if (auto target = lanes.Target(lane, upward)) target->Hold(false);
}
bool GameController::IsTouchEffectReversed(const BoxBase&) const { return false; }
GameController::Objects GameController::GetListTouchEffect() const { return {}; }

}  // namespace quorvel
