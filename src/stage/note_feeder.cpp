#include "stage/note_feeder.h"

namespace quorvel {

NotePtr NoteFeeder::GetNextNote(const Notes& notes, float time) {
  if (currentNoteIndex >= std::ssize(notes)) return nullptr;
  const NotePtr& next = notes[std::size_t(currentNoteIndex)];
  if (next->isGenerate || time < next->start_time) return nullptr;
  next->isGenerate = true;
  ++currentNoteIndex;
  return next;
}

void NoteFeeder::SkipNoteToTime(const Notes& notes, float time) {
  while (GetNextNote(notes, time)) {}
}

void NoteFeeder::SeekNoteToTime(const Notes& notes, float time) {
  currentNoteIndex = 0;
  for (auto& note : notes) {
    note->isGenerate = note->start_time <= time;
    currentNoteIndex += note->isGenerate;
  }
}

}  // namespace quorvel
