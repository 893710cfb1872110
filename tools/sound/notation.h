// The two ways to write a part: melodies name each note, patterns mark the steps of a groove.
#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "score.h"

namespace sound {

// What is wrong in one of the rows that a part is written in, counted from 0.
struct RowFault : std::runtime_error {
  RowFault(int row, const std::string& reason) : std::runtime_error(reason), row(row) {}
  int row;
};

// "| a4.4! g4.2 -.10 | ~": steps count from the start of the text, and the line of a note is its row. Throws
// a RowFault, also when a bar line or the end is misplaced.
std::vector<Note> ReadMelody(const std::string& text, int steps, int stepsPerBar);

// One mark for each step. "x...*3" repeats, "~" is silence to the end, and a short pattern goes on repeating.
std::string ReadPattern(const std::string& text, int steps);

}  // namespace sound
