// The singing voices of the cast.
#pragma once
#include <string>
#include <vector>

#include "signal.h"

namespace sound {

struct SungNote {
  std::size_t start = 0, end = 0;  // in samples
  int key = 60;
  std::string syllable;     // ends in a vowel; empty lets the singer choose
  bool isStraight = false;  // without vibrato
};

bool IsSinger(const std::string& name);
const std::vector<std::string>& Singers();
// How much of a written note is sung: some clip theirs.
double SungPart(const std::string& name);

// Adds the voice; notes are in order and do not overlap. Throws when nobody has that name.
void Sing(const std::string& name, Stereo& out, const std::vector<SungNote>& notes);

}  // namespace sound
