/*
 * Turns the chart notes that have come due into pooled objects and hangs them in the container of
 * their board. GenerateNextNotes() hands them to Take(), which asks the board's filter, cuts an
 * overlapped hold and lets GenerateBox() dress and place the object. From then on the containers
 * scroll, while a note keeps its place in them until RepositionBoxes() works it out anew. What is
 * on its way stands in alive_; the filter and lastNotes of a board remember what came before.
 */
#include "lanes/note_field.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_answers.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_object.h"
#include "play/note_dealer.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/song_points.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== movement ====
//
// The line of a board is where a note of chart time s stands when the song has come to s +
// GetNoteTimeOffset(). A note's place in the container says how far its time is from 0, the container's place
// how far the song is.

float NoteField::PlaceOf(const BoxBase& note) const {
  // At a speed of 4 and an offset of 0.5, a note of 10 s stands 42 from the container's origin
  // along the way it faces. MoveBoxesContainer() reaches the same 42 at song time 10.5, and there
  // the two cancel out.
  return (note.noteStartTime + game_.GetNoteTimeOffset()) * game_.speed.boxSpeed * note.Way().Facing().y;
}

float NoteField::SizeOf(float length) const {
  // A length that would come out smaller than a usual box is raised to one, so a note of length 0
  // still has a size. At a speed of 4, two seconds make 8, before the scale ratio.
  return std::max(length * game_.speed.boxSpeed, GameConfig.DEFAULT_BOX_SIZE) * GameConfig.NOTE_SCALE_RATIO;
}

void NoteField::MoveBoxesContainer() {
  game_.lanes.RecordPlaces();
  const float distance = game_.flow.SongTime() * game_.speed.boxSpeed;
  for (auto& board : game_.boards) board->MoveNotes(distance);
  for (auto& note : alive_)
    if (note) note->boxPosition = note->Owner().WorldPlacement().Origin();
}

// Speed is a factor in places, lengths and the container's distance alike, so they are worked out
// again together. A hold that has ended keeps the size it had.
void NoteField::RepositionBoxes() {
  game_.flow.clock.SetSpawnLine(game_.GetCurrentTimePlay());
  for (auto& note : alive_)
    if (note) {
      note->Owner().position.y = PlaceOf(*note);
      if (note->IsLongNote() && !note->isTouchEnded) note->setScaleBox(SizeOf(note->lengthNote));
    }
  MoveBoxesContainer();
}

// ==== from the chart to the field ====

void NoteField::LoadDifficultyConfig(Difficulty difficulty) {
  const DifficultyTuning tuning = game_.mapData->mapDataConfig.Of(difficulty);
  for (auto& board : game_.boards) {
    board->filter.minTimeBetweenTwoNote = tuning.minTimeBetweenTwoNote;
    board->filter.minTimeBetweenTwoSpecialNote = tuning.minTimeBetweenTwoSpecialNote;
  }
}

void NoteField::GenerateNextNotes() {
  // The spawn line is in song time and the dealer counts in chart time: a line at 12 with an
  // offset of 0.5 asks for 11.5. The loop takes notes until the dealer has no more for that time.
  const float due = game_.flow.clock.currentTimeSpawnLine - game_.GetNoteTimeOffset();
  while (const NotePtr note = game_.dealer.Next(due)) Take(note);
}

static NotePtr MirrorOf(const BoxBaseData& note) {
  auto mirror = std::make_shared<BoxBaseData>(note);
  mirror->mirrorBox = true;
  mirror->mustHitSection = !note.mustHitSection;
  ++mirror->note_id;
  return mirror;
}

// For whoever writes the chart and misses it.
static void TellIgnored(const BoxBaseData& note, const NoteFilter& filter) {
  const int lane = Lanes::Of(note.note_id);
  const NoteFilter::Lane& last = filter.lanes[std::size_t(lane)];
  DebugLog::Log("Ignore note :: lane :: ", lane, " -- lastTime :: ", last.start, " -- lastTailTime ",
                last.End(), " -- currentTime :: ", note.start_time,
                " -- previousBoxTime :: ", filter.lastPlayerNoteTime);
}

void NoteField::Take(const NotePtr& note) {
  // A tag alone does not make a note special; the stage must have a look for it. Otherwise the
  // filter sees an ordinary note.
  const bool isPlayers = note->mustHitSection, isSpecial = !note->note_tag.empty() && OwnLookOf(*note);
  const Ref<Board> board = game_.lanes.BoardOf(!isPlayers);
  if (!board) return;  // nothing scrolls here
  const bool isForHands = board->IsForHands(!isPlayers);
  if (!board->filter.Passes(*note, isSpecial, isForHands)) return TellIgnored(*note, board->filter);
  // Before Remember() and lastNotes below, which would put this note in the place of the hold that
  // it cuts.
  if (isForHands) CutHold(*note, *board);
  const bool isShown = isForHands || IsShown(*note, *board);
  const BoxRef made = GenerateBox(note, isShown);
  // The mirror goes straight to GenerateBox(): it is not filtered, counted or remembered here, and
  // so cuts no hold.
  if (isMirrored) GenerateBox(MirrorOf(*note), isShown);
  if (isPlayers) ++game_.points.playerPPSystem.playerNoteCount;
  if (!isForHands) return;
  board->filter.Remember(*note, isSpecial);
  board->lastNotes[std::size_t(Lanes::Of(note->note_id))] = made;
}

Ref<Object> NoteField::OwnLookOf(const BoxBaseData& note) const {
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  return mapping ? mapping->GetNotePrefab(note.note_id, note.note_tag, note.mustHitSection, note.IsLongNote())
                 : nullptr;
}

// Notes that sing by themselves are decoration: they hide where they would distract.
bool NoteField::IsShown(const BoxBaseData& note, const Board& board) const {
  const bool isTutorial = game_.songID == Song::TutorialId, isAmongPlayers = board.side == Side::both;
  return board.Has(true) && (!isAmongPlayers || board.filter.IsFarFromPlayers(note)) &&
         SettingController::isDisplayOpNote && (!isTutorial || GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL) &&
         game_.mapData && game_.mapData->isShowOpNote;
}

// A hold ends where the next one of its lane begins.
void NoteField::CutHold(const BoxBaseData& by, const Board& board) {
  const std::size_t lane = std::size_t(Lanes::Of(by.note_id));
  const NoteFilter::Lane& last = board.filter.lanes[lane];
  const BoxRef hold = board.lastNotes[lane];
  // The object may have gone back to its pool and come out as another note since. Its start time
  // must still match the one that the filter remembers.
  const bool isStillThere =
      hold && hold->noteStartTime == last.start && hold->IsLongNote() && !hold->isTouchEnded;
  // Only a long note cuts. With a hold from 10 to 13, a long note at 12 leaves it 2 seconds, and
  // one at 13 changes nothing.
  if (!isStillThere || !by.IsLongNote() || by.start_time >= last.End()) return;
  hold->lengthNote = by.start_time - last.start;
  hold->setScaleBox(SizeOf(hold->lengthNote));
}

static void TakeOver(BoxBase& box, const NotePtr& note) {
  // The pointer is kept, not a copy of the data, because Of() compares it.
  box.boxBaseData = note;
  box.noteId = box.animIndex = note->note_id;
  box.lane = Lanes::Of(note->note_id);
  box.noteTag = note->note_tag;
  box.midi = note->midi;
  box.noteStartTime = note->start_time;
  box.lengthNote = note->length;
  box.isOpponent = !note->mustHitSection;
}

NoteField::BoxRef NoteField::GenerateBox(const NotePtr& note, bool isShowNote) {
  const Ref<Object> object = GetBoxObject(*note);
  const BoxRef made = object ? object->Get<BoxBase>() : nullptr;
  if (!made) {
    LogError("there is no template for a note of the tag \"" + note->note_tag + "\"; it is left out");
    return nullptr;
  }
  BoxBase& box = *made;
  const bool isPlayers = note->mustHitSection;
  Board& board = *game_.lanes.BoardOf(!isPlayers);
  // New instances hang on the first board and reused ones where they last were, so the parent may
  // be wrong.
  if (object->Parent() != board.notes.Get()) object->SetParent(board.notes.Get());
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  auto* looks = mapping ? mapping->FindNotePrefab(note->note_id, note->note_tag, isPlayers) : nullptr;
  const bool isShort = looks && looks->isShortNoteOnly;

  // Has to come first, since it would wipe the start time that TakeOver() brings and PlaceOf()
  // needs.
  box.reset();
  box.board = board;
  TakeOver(box, note);
  if (isShort) box.lengthNote = 0;
  // The mirror is handed the answer for its original; on a side that is played by hand it is shown
  // whatever that was.
  box.isShowNote = isShowNote || box.IsForHands();
  if (!box.isShowNote) note->isMainNote = true;  // nobody sees that it comes with others
  object->position = board.lanes[std::size_t(box.lane)]->position;
  object->position.y = PlaceOf(box);
  // Before setScaleBox(), because the line of a hold is measured by the pictures that this puts
  // on.
  box.initBox();
  box.setScaleBox(isShort ? 0.5f * GameConfig.NOTE_SCALE_RATIO : SizeOf(note->length));
  box.previousBox = lastGeneratedBox_;
  if (lastGeneratedBox_) lastGeneratedBox_->nextBox = made;
  lastGeneratedBox_ = made;
  alive_.push_back(made);
  return made;
}

// ==== pools ====

// Notes of one tag may look otherwise by lane and by side.
ObjectPool& NoteField::GetNotePool(const Ref<Object>& look) {
  const auto found = std::ranges::find(pools_, look, &Pool::first);
  if (found != pools_.end()) return *found->second;
  // Held by pointer, so that a pool stays where it is when the vector grows and references handed
  // out remain good.
  return *pools_
              .emplace_back(look, std::make_unique<ObjectPool>([this](Object& object) {
                              if (auto box = object.Get<BoxBase>()) box->SetInfo(game_);
                            }))
              .second;
}

Ref<Object> NoteField::GetBoxObject(const BoxBaseData& note) {
  Ref<Object> look = OwnLookOf(note);
  if (!look) look = note.IsLongNote() ? game_.boxSquareLongPrefab : game_.boxSquarePrefab;
  if (!look || game_.boards.empty()) return nullptr;
  ObjectPool& pool = GetNotePool(look);
  if (auto free = pool.Get(false)) return free;
  // None is free: the pool grows by one, which GenerateBox() then hangs on the right board.
  pool.CreateInstance(*look, game_.boards[0]->notes.Get());
  return pool.Get(true);
}

// Those of the song before may look otherwise.
void NoteField::PreCachedPrefab() {
  for (auto& [look, pool] : pools_) pool->DestroyAll();
  pools_.clear();
  if (game_.boards.empty()) return;
  // The usual looks go first; a tag that shares one of them finds its pool there and is not filled
  // twice.
  Fill("", false, game_.boxSquarePrefab);
  Fill("", true, game_.boxSquareLongPrefab);
  if (!game_.mapData->noteMappingData) return;
  for (auto& entry : game_.mapData->noteMappingData->listNotePrefab)
    for (bool isLong : {false, true}) Fill(entry.tag, isLong, entry.GetPrefab(isLong));
}

// With as many as can be on the screen at once, and their splashes.
void NoteField::Fill(const std::string& tag, bool isLong, const Ref<Object>& look) {
  const bool isFilled = std::ranges::find(pools_, look, &Pool::first) != pools_.end();
  const Ref<BoxBase> note = look ? look->Get<BoxBase>() : nullptr;
  if (isFilled || !note) return;
  if (note->textScoreBonusEffectPrefab) game_.scoring.PrepareJudgement(note->textScoreBonusEffectPrefab);
  game_.answers.Prepare(*note, tag, isLong);
  const Board& board = *game_.boards[0];
  // Seconds from entry to exit: 12 units at a speed of 4 take 3.
  const float onScreen = std::abs(board.Way().Past(board.entryY, board.exitY)) / game_.speed.boxSpeed;
  const int count = game_.musicController->GetMaxNoteByTag(tag, isLong, onScreen);
  game_.Run(GetNotePool(look).Prewarm(look, board.notes, count));
}

// ==== a note's end ====

void NoteField::Forget(const BoxBase& note) {
  std::erase_if(alive_, [&](const BoxRef& each) { return each.Get() == &note; });
}

NoteField::BoxRef NoteField::Of(const NotePtr& note) const {
  // Compares the pointer and not the contents, so a mirror is not found by its original.
  const auto found = std::ranges::find_if(
      alive_, [&](const BoxRef& each) { return note && each && each->boxBaseData == note; });
  return found == alive_.end() ? nullptr : *found;
}

void NoteField::EndHolds() {
  // A copy, so that the loop stays whole if ending a note takes it out of alive_.
  for (auto& note : std::vector(alive_))
    if (note) note->touchEnd();
}

void NoteField::ForgetMissed() {
  for (auto& note : std::vector(alive_))
    if (note && note->isMissHandled) note->endMoving();
}

void NoteField::ReturnAll() {
  // Not touchEnd(), which would report the end of a hold to be paid; here singing and loops just
  // stop.
  for (auto& note : alive_)
    if (note) note->StopHolding();
  for (auto& [look, pool] : pools_) pool->ReturnAll();
  alive_.clear();
  for (auto& board : game_.boards) {
    // After a jump back, remembered times would lie ahead of the notes that come next.
    board->filter.Reset();
    board->lastNotes = {};
  }
}

bool NoteField::HasPlayerNoteOnScreen(const Board& board) const {
  return std::ranges::any_of(alive_, [&](const BoxRef& note) {
    if (!note || note->board.Get() != &board || !note->IsForHands()) return false;
    const float y = note->boxPosition.y;
    // Between the two edges, both included. The place is as fresh as the last
    // MoveBoxesContainer().
    return board.Way().Past(y, board.entryY) >= 0 && board.Way().Past(y, board.exitY) <= 0;
  });
}

}  // namespace quorvel
