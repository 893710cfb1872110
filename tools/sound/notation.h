// The two ways to write a part: melodies name each note, patterns mark the steps of a groove.
#pragma once
#include <string>
#include <vector>

#include "score.h"

namespace sound {

// "| a4.4! g4.2 -.10 | ~": steps count from the start of the text. Throws when a bar line or the end is
// misplaced.
std::vector<Note> ReadMelody(const std::string& text, int steps, int stepsPerBar);

// One mark for each step. "x...*3" repeats, "~" is silence to the end, and a short pattern goes on repeating.
std::string ReadPattern(const std::string& text, int steps);

}  // namespace sound
