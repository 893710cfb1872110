// One singer's held notes in a single clip, with a list that says where each lies: with it a character can
// sing any song by itself.
#pragma once
#include <string>

#include "signal.h"

namespace sound {

struct VoiceBank {
  Stereo clip;
  std::string regions;  // JSON
};

VoiceBank RecordVoice(const std::string& singer);

}  // namespace sound
