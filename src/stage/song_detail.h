// What a chart holds, counted before it is played.
#pragma once
#include <string>

#include "charts/note.h"

namespace quorvel {

// How much there is to do for each side. A long note counts as so many touches as short ones have room in it.
struct SongDetail {
  int TotalPlayerNotes = 0, TotalFoeNotes = 0;                      // touches
  int TotalPlayerUncombinedNotes = 0, TotalFoeUncombinedNotes = 0;  // notes
  bool GenerateSameNote = false;  // one side has nothing to sing, so both get the same
};

struct NoteGaps {
  float boxSpeed = 0;
  float minGapNote = -1, minGapSpecial = -1;  // seconds; notes that come sooner are left out
};
SongDetail GetSongDetail(const Notes& notes, bool swapSides, Ref<NoteMappingData> mapping,
                         const NoteGaps& gaps);

// How many notes with the tag can be on the screen at once, which they cross in so many seconds; and one
// more.
enum NoteKind { anyNote = -1, shortNote = 0, longNote = 1 };
int GetMaxNoteByTag(const Notes& notes, const std::string& tag, int kind, float window);

}  // namespace quorvel
