// Who sings what, and how high: for stages on which the characters' own voices are heard.
#pragma once
#include "charts/note.h"

namespace quorvel {

// Voices sing near the notes of the chart: from so many seconds before a note until so many after it. Those
// that are near no note are sung by whoever sang last.
void PairWithVoices(const Notes& notes, const Notes& voices, float before, float after, bool isSwapCharacter);

struct PitchAverages {
  int player = 0, opponent = 0;  // 0 without notes
  int playerCount = 0, opponentCount = 0;
};
PitchAverages AveragesOfVoices(const Notes& voices);

// Moves each note to the lane of its pitch.
PitchAverages CaculateMidi(const Notes& notes);

}  // namespace quorvel
