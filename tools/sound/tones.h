// The synthesiser's pitched instruments.
#pragma once
#include <string>

#include "signal.h"

namespace sound {

struct Tone {
  std::size_t start = 0, length = 0;  // in samples
  double key = 60;                    // 60 is middle C, 1 a semitone
  double velocity = 1;
};

void NeedTone(const std::string& instrument);  // throws when there is no such instrument
void PlayTone(const std::string& instrument, Stereo& out, const Tone& tone);

}  // namespace sound
