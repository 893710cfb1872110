// One singer's held notes in a single clip, with a list that says where each lies: with it a character can
// sing any song by itself.
#pragma once
#include <string>
#include <vector>

#include "signal.h"

namespace sound {

// One singer's held notes in a single clip, with a list that says where each lies: with it a character can
// sing any song by itself.
struct VoiceBank {
  Stereo clip;
  std::string regions;  // JSON
};

VoiceBank RecordVoice(const std::string& singer);

// All 88 keys of a piano, from 21 on.
inline constexpr int lowestPianoKey = 21, highestPianoKey = 108;
std::vector<Stereo> RecordPiano(const std::string& soundFont);

}  // namespace sound
