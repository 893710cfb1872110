// The notes of a song as a ball meets them: one after the other, with a piece of its own for every part of a
// long one. The player's become platforms as the road grows, and the other side's are sung as they are heard.
#pragma once
#include "charts/note.h"

namespace quorvel::TilesHop {

struct NoteData : BoxBaseData {
  explicit NoteData(const BoxBaseData& note) : BoxBaseData(note) {}

  int noteIndex = 0;                                      // in the queue
  bool isCloneNote = false;                               // a second or later piece of a long note
  bool isLastCloneNote = false;                           // its last one
  NoteData *previousNote = nullptr, *nextNote = nullptr;  // as they were written, not as they are played
  bool isTriggerPerfect = false;                          // its moment has been, whatever came of it

  bool IsHeld() const;  // it is sung from its first piece to its last
};
using NoteDataPtr = std::shared_ptr<NoteData>;

class NoteQueue {
 public:
  void Take(const Notes& chart);
  void SwapData();  // the sides change places
  void AddSteps();  // between the player's notes, for quick hands
  void Rewind(float startTime);

  NoteDataPtr GetNextNote(bool mustHit);            // the first that was not handed out; none: no more come
  NoteDataPtr GetNextNoteTemp(bool mustHit) const;  // the same, and leaves it there
  NoteDataPtr GetOpNoteByTime(float t, bool mustHit);  // of the side that is not `mustHit`, before t
  void SkipNoteToTime(float t);                        // those before it are over
  void SeekNoteToTime(float t);                        // and those from then on come again
  void ReturnOpNotes(float t, bool mustHit);           // the same for the other side alone

  std::vector<NoteDataPtr> listNotesData;

 private:
  void Order();
  NoteDataPtr Find(int from, bool mustHit) const;  // the next one that was not handed out

  int currentNoteIndex = -1;   // the last one of the player's that was handed out
  int currentOpNoteIndex = 0;  // where the other side's begin
};

}  // namespace quorvel::TilesHop
