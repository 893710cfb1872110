// Plays a score: every track by its instrument, mixed into an instrumental and a voices track of equal
// length.
#pragma once
#include <functional>
#include <string>

#include "score.h"
#include "signal.h"

namespace sound {

struct Recording {
  Stereo instrumental, voices;
};

// `onTrack` sees each track before it is mixed, to look for faults in a single part.
using TrackListener = std::function<void(const Track&, const Stereo&)>;
Recording Perform(const Score& score, const std::string& soundFont, const TrackListener& onTrack = {});

}  // namespace sound
