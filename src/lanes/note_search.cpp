/*
 * Finds the notes that a press can take by going over the live notes up to twice: a strict pass
 * for notes under the finger, then, only if that found none, one with a wider reach. Both measure
 * along the board's scroll way, so the same comparisons serve notes that rise and notes that fall.
 * The finger's height is replaced by the board's line before either pass runs.
 */
#include "lanes/note_search.h"

#include <algorithm>
#include <cmath>

#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "lanes/press.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"

namespace quorvel {

// A short note drops out once touched; a long one stays, so a press can still find it afterwards.
static bool IsFree(const BoxBase& note) {
  return note.IsForHands() && note.IsMustTouch() && (!note.isTouched || note.IsLongNote());
}
static bool IsBeside(Vec2 position, const BoxBase& note, float reach) {
  return std::abs(position.x - note.boxPosition.x) <= reach * std::abs(note.board->size);
}

bool NoteSearch::IsTouchInBoxArea(Vec2 position, const BoxBase& note) {
  // Positive once the note has gone beyond the finger. A long note therefore matches up to its
  // tail, and a note still coming only within half a box.
  const float past = note.Way().Past(note.boxPosition.y, position.y);
  return IsFree(note) && IsBeside(position, note, BoxBase::SIZE_X) &&
         -GameConfig.DEFAULT_BOX_SIZE / 2 <= past && past <= note.Tail();
}

bool NoteSearch::IsTouchOnBox(Vec2 position, const BoxBase& note) const {
  const float past = note.Way().Past(note.boxPosition.y, position.y);
  // With a reach of 1 and a tail of 4, the note matches from 1 before the finger to 4 beyond it.
  const float reach = GameConfig.OFFSET_BOX_TOUCHED * game_.scoring.GetJudgementScale();
  return IsFree(note) && IsBeside(position, note, BoxBase::SIZE_X + BoxBase::EXTRA_X) && -reach <= past &&
         past <= std::max(reach, note.Tail());
}

// Those right under the finger, or else those that it may have meant. Keys and buttons mean one lane.
NoteSearch::BoxRefs NoteSearch::GetBoxTouched(const Press& press, bool longOnly) const {
  Vec2 onLine = game_.ToPerfectLinePosition(press);
  // Notes have moved on since the press, so the line is shifted by the same distance: 0.02 s at
  // speed 10 gives 0.2.
  const float movedSince = (game_.flow.SongTime() - press.songTime) * game_.speed.boxSpeed;
  onLine.y = press.board->Way().Beyond(onLine.y, movedSince);
  BoxRefs found;
  auto search = [&](auto&& meets) {
    for (auto& note : game_.notes.Alive())
      if (note && !note->isMissHandled && note->board == press.board &&
          (press.IsFinger() || note->lane == press.lane) && (note->IsLongNote() || !longOnly) && meets(*note))
        found.push_back(note);
  };
  search([&](auto& note) { return IsTouchInBoxArea(onLine, note); });
  if (found.empty())
    search([&](auto& note) { return !note.isMustTouchExactly && IsTouchOnBox(onLine, note); });
  // Equal priorities go to the note farthest past the line: 0.5 and -0.3 give the keys -0.5 and
  // 0.3, so the first wins.
  std::ranges::stable_sort(found, {},
                           [](auto& note) { return std::pair(note->priorityCheckTouch, -note->PastLine()); });
  return found;
}

bool NoteSearch::HasMissedNoteInTouchArea(const Board& board) const {
  // IsFree lets touched long notes through, hence the separate test of isTouched.
  return std::ranges::any_of(game_.notes.Alive(), [&](auto& note) {
    return note && note->board.Get() == &board && !note->isTouched && IsFree(*note) &&
           (note->isMissHandled || note->IsBoxPassTouchArea());
  });
}

}  // namespace quorvel
