// Sings with the voices of the cast.
#pragma once
#include <string>
#include <vector>

#include "signal.h"

namespace sound {

struct SungNote {
  std::size_t start = 0, end = 0;  // in samples
  int key = 60;
  std::string syllable;     // ends in a vowel; empty lets the singer choose
  bool isStraight = false;  // without vibrato, and equally loud to its end
  double loudness = 1;
};

// Adds the voice; notes are in order and do not overlap. Throws where there is no such voice.
void Sing(const std::string& name, Stereo& out, const std::vector<SungNote>& notes);

}  // namespace sound
