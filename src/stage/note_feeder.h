// Hands out the notes of a chart: in their order, each once, when their time has come.
#pragma once
#include "charts/note.h"

namespace quorvel {

class NoteFeeder {
 public:
  int currentNoteIndex = 0;  // the next one

  NotePtr GetNextNote(const Notes& notes, float time);  // none: nothing more for now
  void SkipNoteToTime(const Notes& notes, float time);  // they are passed over
  void SeekNoteToTime(const Notes& notes, float time);  // back, too: those after it come again
};

}  // namespace quorvel
