/*
 * Sifts notes one at a time against a short memory of what was placed before. Passes and
 * IsFarFromPlayers read that memory and Remember writes it, so a note has to be tested before it
 * is remembered, or it would collide with itself. Reset empties the memory and leaves the two
 * minimum times as they are.
 */
#include "charts/note_filter.h"

#include "charts/lanes.h"
#include "core/values/game_config.h"

namespace quorvel {

bool NoteFilter::Passes(const BoxBaseData& note, bool isSpecial, bool isForHands) const {
  const Lane& lane = lanes[std::size_t(Lanes::Of(note.note_id))];
  if (lane.isTaken && lane.start == note.start_time) return false;
  if (!isSpecial) return !isForHands || !IsTooClose(note);
  // Past the lane check a special note is held only against the last one of its own tag; the first
  // of a tag has nothing to wait for.
  auto last = lastSpecialNoteTimes.find(note.note_tag);
  return last == lastSpecialNoteTimes.end() || note.start_time - last->second >= minTimeBetweenTwoSpecialNote;
}

bool NoteFilter::IsTooClose(const BoxBaseData& note) const {
  const Lane& lane = lanes[std::size_t(Lanes::Of(note.note_id))];
  // A hold from 2 to 4 s, for example, shuts out a note of its lane that ends at 3 s.
  return note.start_time - lane.start <= GameConfig.TIME_BETWEEN_2_NOTE_CAN_IGNORE ||
         note.end_time() < lane.End() ||  // inside a hold
         note.start_time - lastPlayerNoteTime < minTimeBetweenTwoNote;
}

bool NoteFilter::IsFarFromPlayers(const BoxBaseData& note) const {
  return note.start_time - lastPlayerNoteEndTime > GameConfig.MIN_TIME_SHOW_OP_AFTER_MY_NOTE;
}

void NoteFilter::Remember(const BoxBaseData& note, bool isSpecial) {
  lanes[std::size_t(Lanes::Of(note.note_id))] = {note.start_time, note.length, true};
  lastPlayerNoteTime = note.start_time;
  lastPlayerNoteEndTime = note.end_time();
  if (isSpecial) lastSpecialNoteTimes[note.note_tag] = note.start_time;
}

void NoteFilter::Reset() {
  lanes.fill({});
  lastPlayerNoteTime = lastPlayerNoteEndTime = longAgo;
  lastSpecialNoteTimes.clear();
}

}  // namespace quorvel
