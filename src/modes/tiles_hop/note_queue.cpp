/*
 * Cuts a chart into single pieces, sorts them by time and hands them out, the two sides through
 * separate cursors. Take comes first, and SwapData goes before AddSteps, which looks only at the
 * player's side. Order numbers the notes anew and rewinds to 0, so a start time has to be set
 * after these. The isPlayed flag decides what can still be handed out; the cursors only say where
 * to begin looking.
 */
#include "modes/tiles_hop/note_queue.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "modes/tiles_hop/tuning.h"

namespace quorvel::TilesHop {

// Whole steps of a length, which floats may miss by a hair.
static int Steps(float length) { return int(std::floor(length / TilesHopTuning::cloneNoteStep + 1e-3f)); }

// Pieces keep the length of the whole note, so each piece of a long note gives the same answer.
bool NoteData::IsHeld() const { return length > 2 * TilesHopTuning::cloneNoteStep + 1e-3f; }

// ==== from the chart ====

static void Split(const BoxBaseData& note, std::vector<NoteDataPtr>& pieces) {
  // A note of 3.5 steps gives 3 pieces, at 0, 1 and 2 steps from its start. One shorter than a
  // step still gives one.
  const int count = std::max(Steps(note.length), 1);
  for (int i = 0; i < count; ++i) {
    NoteData& piece = *pieces.emplace_back(std::make_shared<NoteData>(note));
    piece.start_time += float(i) * TilesHopTuning::cloneNoteStep;
    piece.isCloneNote = i > 0;
    piece.isLastCloneNote = i > 0 && i == count - 1;
    piece.isLastNoteOfTurn = note.isLastNoteOfTurn && i == count - 1;
  }
}

// The pointers own nothing; they hold as long as listNotesData keeps the notes.
static void Link(const std::vector<NoteDataPtr>& notes) {
  for (std::size_t i = 1; i < notes.size(); ++i) {
    notes[i]->previousNote = notes[i - 1].get();
    notes[i - 1]->nextNote = notes[i].get();
  }
}

void NoteQueue::Take(const Notes& chart) {
  listNotesData.clear();
  for (auto& note : chart)
    if (note->IsInPlay()) Split(*note, listNotesData);
  Link(listNotesData);
  Order();
}

void NoteQueue::Order() {
  // Stable, so that notes of the same moment stay in chart order. SkipNoteToTime relies on this
  // sorting to stop early.
  std::ranges::stable_sort(listNotesData, {}, [](auto& note) { return note->start_time; });
  for (std::size_t i = 0; i < listNotesData.size(); ++i) listNotesData[i]->noteIndex = int(i);
  Rewind(0);
}

void NoteQueue::SwapData() {
  for (auto& note : listNotesData) note->mustHitSection = !note->mustHitSection;
}

// Elsewhere than both, and if it can be to the other side of the road.
static int ArrowBetween(const BoxBaseData& before, const BoxBaseData& after) {
  constexpr int left = 0, down = 1, right = Lanes::count - 1;
  const int from = Lanes::Of(before.note_id), to = Lanes::Of(after.note_id);
  const bool isLeft = from < Lanes::count / 2;
  // From the leftmost lane to its neighbour the step goes far right. If the two notes hold both
  // outer lanes, down is left over.
  for (int side : {isLeft ? right : left, isLeft ? left : right})
    if (side != from && side != to) return side;
  return down;
}

// Each leads aside half-way in time, and so stays in the rhythm. Rests stay, too.
void NoteQueue::AddSteps() {
  // Half of the smallest gap is still minPlatformGap, so a step never crowds its neighbours. Notes
  // 0.5 seconds apart get one at 0.25, if that gap is wide enough.
  constexpr float nearest = 2 * TilesHopTuning::minPlatformGap, farthest = 1;
  // Gathered apart, since adding to the list while the loop walks it would invalidate the loop.
  std::vector<NoteDataPtr> steps;
  NoteDataPtr last;
  for (auto& note : listNotesData) {
    if (!note->mustHitSection) continue;
    const NoteDataPtr before = std::exchange(last, note);
    const float gap = before ? note->start_time - before->start_time : 0;
    if (gap < nearest || gap > farthest) continue;
    NoteData& step = *steps.emplace_back(std::make_shared<NoteData>(before->Again()));
    step.start_time += gap / 2;
    step.note_id = ArrowBetween(*before, *note);
    step.length = 0;
    // The step knows its neighbours, but they still point at each other and not at it.
    step.previousNote = before.get();
    step.nextNote = note.get();
  }
  listNotesData.insert(listNotesData.end(), steps.begin(), steps.end());
  Order();
}

// ==== handing them out ====

void NoteQueue::Rewind(float startTime) {
  for (auto& note : listNotesData) note->isPlayed = note->isTriggerPerfect = false;
  SeekNoteToTime(startTime);
}

NoteDataPtr NoteQueue::Find(int from, bool mustHit) const {
  for (int i = from; i < std::ssize(listNotesData); ++i) {
    const NoteDataPtr& note = listNotesData[std::size_t(i)];
    if (note->mustHitSection == mustHit && !note->isPlayed) return note;
  }
  return nullptr;
}

NoteDataPtr NoteQueue::GetNextNoteTemp(bool mustHit) const { return Find(currentNoteIndex + 1, mustHit); }

NoteDataPtr NoteQueue::GetNextNote(bool mustHit) {
  const NoteDataPtr next = GetNextNoteTemp(mustHit);
  if (!next) return nullptr;
  next->isPlayed = true;
  currentNoteIndex = next->noteIndex;
  return next;
}

NoteDataPtr NoteQueue::GetOpNoteByTime(float t, bool mustHit) {
  const NoteDataPtr next = Find(currentOpNoteIndex, !mustHit);
  // One note for each call, so a caller that wants everything due before t asks until it gets
  // null.
  if (!next || next->start_time >= t) return nullptr;
  currentOpNoteIndex = next->noteIndex;
  next->isPlayed = true;
  return next;
}

// ==== to another time ====

void NoteQueue::SkipNoteToTime(float t) {
  for (auto& note : listNotesData) {
    if (note->start_time >= t) return;
    note->isPlayed = true;
    // Notes of either side move this cursor, so the next search starts behind all that was
    // skipped.
    currentNoteIndex = std::max(currentNoteIndex, note->noteIndex);
  }
}

void NoteQueue::SeekNoteToTime(float t) {
  for (auto& note : listNotesData) note->isPlayed = false;
  currentNoteIndex = -1;
  currentOpNoteIndex = 0;
  SkipNoteToTime(t);
}

void NoteQueue::ReturnOpNotes(float t, bool mustHit) {
  // Starting from the front is enough, as Find passes over notes before t that are still marked as
  // played.
  currentOpNoteIndex = 0;
  for (auto& note : listNotesData)
    if (note->mustHitSection != mustHit && note->start_time >= t) note->isPlayed = false;
}

}  // namespace quorvel::TilesHop
