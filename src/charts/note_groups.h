// Prepares the notes of a song for play: what belongs together, what is too dense, what is drawn above what.
// Notes stand in order of time. Those that nobody plays (events, left out notes) belong to no group.
#pragma once
#include "charts/note.h"

namespace quorvel {

// Leaves two notes of each dense group of three or four. `windowAt` gives the seconds around a note in which
// others count as near.
void CombineNotes(const Notes& notes, const std::function<float(float time)>& windowAt);

// Of the notes that one side hits together the longest is the main one; shadows sing the others.
void SetupNoteMainOrSub(const Notes& notes, bool tellApart);

// Numbers the turns of each side and marks the last note of each.
void SetupTurnInfo(const Notes& notes);

// Up to so many notes with that tag, from a place in the list on.
Notes GetNextBoxsByTag(const Notes& notes, const std::string& tag, std::size_t startIndex,
                       std::size_t maxCount);

// Close notes of a lane lie one above the other, the earliest in front. `speed` is how fast they scroll. The
// order is written to both lists, of which `original` says where the notes are.
void CalculateOffsetSortingOrderForEachNote(const Notes& original, const Notes& notes, float speed);

// Seconds from note to note; not a number when no two notes follow each other.
float CalculateAvarageTimeBetweenTwoNote(const Notes& notes);

}  // namespace quorvel
