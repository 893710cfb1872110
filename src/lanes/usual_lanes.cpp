// What each operation of a song with lanes does unless a way to play replaces it: it hands on to the part
// whose work that is. This file stands above all parts, and none of them knows it.
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_answers.h"
#include "lanes/lane_game_controller.h"
#include "lanes/lane_input.h"
#include "lanes/note_field.h"
#include "lanes/note_looks.h"
#include "lanes/note_object.h"
#include "lanes/note_search.h"
#include "lanes/press.h"
#include "play/hit.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/stage_camera.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(LaneGameController, UpdateTapAreaPosition)

struct LaneParts::All {
  // Must stay the first member: the parts below are initialised in order of declaration, and each
  // takes this reference.
  LaneGameController& game;
  BoardLayout lanes{game};
  NoteField notes{game};
  TappedLanes taps{game};
  NoteSearch search{game};
  LaneAnswers answers{game};
  NoteLooks noteLooks{game};
};

// As with the parts of every song: the game is about to be made around them.
[[clang::no_sanitize("vptr")]] LaneParts::LaneParts()
    : all_(new All{static_cast<LaneGameController&>(*this)}),
      lanes(all_->lanes),
      notes(all_->notes),
      taps(all_->taps),
      search(all_->search),
      answers(all_->answers),
      noteLooks(all_->noteLooks) {}
// Defined in this file because All is a complete type only here.
LaneParts::~LaneParts() = default;

void LaneGameController::Created() {
  // Set before the base class runs, so that whatever it reaches already finds this game. The
  // boards are checked only after the base is done.
  THIS = this;
  GameController::Created();
  lanes.CheckBoards();
}

void LaneGameController::Frame() {
  // Comes before the base's frame, so what is recorded is how things stood when the frame began.
  lanes.RecordPlaces();
  GameController::Frame();
  if (!flow.HoldsSong()) notes.MoveBoxesContainer();  // the line may move while the song waits
}

// ==== the screen ====

void LaneGameController::OnSizeChange(float before, float now) {
  GameController::OnSizeChange(before, now);
  lanes.OnSizeChange(before, now);
}
float LaneGameController::CalculateTapAreaPositionY(const Board& board) const {
  return lanes.CalculateTapAreaPositionY(board);
}
void LaneGameController::UpdateTapAreaPosition(float seconds) { lanes.UpdateTapAreaPosition(seconds); }
void LaneGameController::SetTapAreaTransparent() { noteLooks.SetTapAreaTransparent(); }
void LaneGameController::ShowField(bool shown) { lanes.Show(shown); }
void LaneGameController::SwellField(float size) {
  // Replaces the scale instead of multiplying it, so repeated calls do not add up and a size of 1
  // gives the plain scale again.
  for (auto& board : boards) board->line->scale = {size, size};
}
bool LaneGameController::AreTwoPlaying() const { return lanes.AreTwoPlaying(); }

// ==== notes ====

void LaneGameController::LoadDifficultyConfig(Difficulty difficulty) {
  GameController::LoadDifficultyConfig(difficulty);
  notes.LoadDifficultyConfig(difficulty);
}
void LaneGameController::PreCachedPrefab() {
  GameController::PreCachedPrefab();
  answers.ForgetSplashes();
  notes.PreCachedPrefab();
}
void LaneGameController::StepNotes() {
  // New notes are made before the container moves, so this frame's move already covers them.
  notes.GenerateNextNotes();
  notes.MoveBoxesContainer();
}
void LaneGameController::EndHolds() { notes.EndHolds(); }
void LaneGameController::ReturnNotes() { notes.ReturnAll(); }
void LaneGameController::RepositionNotes() { notes.RepositionBoxes(); }
void LaneGameController::RewindNotes() {
  // This is what sets a rewind apart from RepositionNotes, which leaves the record of missed notes
  // as it is.
  notes.ForgetMissed();
  notes.RepositionBoxes();
}

void LaneGameController::OnSpeedChange() {
  // The moving time is refreshed before the notes are placed again, so that the second step cannot
  // meet the old value.
  lanes.RefreshTimeMoving();
  notes.RepositionBoxes();
}

void LaneGameController::OnBoxTriggerPrefectLine(BoxBase& note) {
  // A note already marked as triggered is ignored, so its crossing takes effect once even if it is
  // reported again.
  if (note.isTriggerPerfect) return;
  // Takes two untouched notes in a row. One that follows a touched note, or has no note before it,
  // leaves the volume alone; if the one before it was left out as well, the volume is set to 0.
  bool isLeftOut = !note.isTouched && note.previousBox && !note.previousBox->isTouched;
  if (isLeftOut && musicController && musicController->musicPlayer)
    musicController->musicPlayer->SetVolume(true, 0);
  if (note.boxBaseData) camera.CheckFocusCharacterChange(*note.boxBaseData, note.isOpponent);
  note.OnTriggerPerfect();
}

void LaneGameController::countBoxPass(BoxBase& note) {
  // Every note is forgotten, but only the player's own notes that carry chart data reach the
  // scoring, which is told whether they were touched.
  notes.Forget(note);
  if (!note.isOpponent && note.boxBaseData) scoring.countBoxPass(*note.boxBaseData, note.isTouched);
}

// ==== presses ====

void LaneGameController::HandleTouch() { taps.Frame(); }
// In the half of the screen where the targets of its board are.
bool LaneGameController::IsPressLine(const Press& press) const { return press.at.y * press.board->tapY >= 0; }
// Only x decides the lane; the height of the press is judged separately by IsPressLine.
int LaneGameController::GetLanePress(const Board& board, float x) const { return board.NearestLane(x); }
// Keeps the finger's x but takes the height of the line, so how high or low the player presses
// makes no difference to the search for notes.
Vec2 LaneGameController::ToPerfectLinePosition(const Press& press) const {
  return {press.at.x, press.board->lineY};
}
void LaneGameController::HandleTouchOnNote(BoxBase& note, const Press& press) {
  // IsPressLine compares signs: with targets at -3, a press at -1 gives 3 and passes, while one at
  // 1 gives -3 and is dropped. Exactly 0 passes for either half.
  if (IsPressLine(press)) note.touchedBox(press.songTime);
}

// ==== the way of a hit ====

Ref<Object> LaneGameController::GetTextScoreBonusEffect(const Hit& hit) {
  // The note of a hit may no longer be found; the scoring then gets null in place of the note's
  // own prefab.
  const Ref<BoxBase> note = notes.Of(hit.note);
  return scoring.GetTextScoreBonusEffect(note ? note->textScoreBonusEffectPrefab : nullptr);
}

// The splash comes first: a hold goes on with it.
void LaneGameController::SingNote(const Hit& hit) {
  const Ref<BoxBase> note = notes.Of(hit.note);
  // A hit without a live note shows no splash and sings nothing.
  if (!note) return;
  // The splash is kept for perfect hits on notes meant for hands, whereas Sing runs whatever the
  // judgement.
  if (note->IsForHands() && hit.judgement == Judgement::PERFECT) addTouchEffect(*note, true);
  note->Sing();
}

void LaneGameController::MissPressButton(const Hit& hit) {
  // A side without a board only loses the animation; the base class handles the miss in any case.
  if (const Ref<Board> board = lanes.BoardOf(hit.isOpponent)) PlayTouchAnimMiss(*board, hit.lane);
  GameController::MissPressButton(hit);
}

void LaneGameController::MissNote(const Hit& hit) {
  if (const Ref<Board> board = lanes.BoardOf(hit.isOpponent)) PlayTouchAnimMiss(*board, hit.lane);
  GameController::MissNote(hit);
  // Looked up only after the base has handled the miss, so a note that is gone by then is skipped
  // instead of being used through an old reference.
  if (const Ref<BoxBase> note = notes.Of(hit.note)) note->onMiss();
}

// ==== what a press looks like ====

void LaneGameController::PlayTouchAnim(const Board& board, int lane) { answers.PlayTouchAnim(board, lane); }
void LaneGameController::PlayTouchAnimMiss(const Board& board, int lane) {
  answers.PlayTouchAnimMiss(board, lane);
}
void LaneGameController::StartLoopTouchAnim(const Board& board, int lane) {
  answers.StartLoopTouchAnim(board, lane);
}
void LaneGameController::StopLoopTouchAnime(const Board& board, int lane) {
  answers.StopLoopTouchAnime(board, lane);
}
void LaneGameController::addTouchEffect(const BoxBase& note, bool remember) {
  answers.addTouchEffect(note, remember);
}

// ==== looks ====

Routine LaneGameController::LoadNoteSkin() { return noteLooks.LoadNoteSkin(); }
Routine LaneGameController::LoadTouchEffectSkin() { return noteLooks.LoadTouchEffectSkin(); }
void LaneGameController::ChangeTapArea(Object& look) { noteLooks.ChangeTapArea(look); }

}  // namespace quorvel
