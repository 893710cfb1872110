// What a recording consists of for whoever plays along: when something begins to sound, and the beat below
// it.
#pragma once
#include <vector>

#include "engine/media/clip.h"

namespace engine {

struct Onset {
  double time = 0;     // seconds
  float strength = 0;  // how much louder it gets
  float pitch = 0;     // the middle of what begins, in octaves above 40 Hz
  float length = 0;    // seconds until something else begins, or nothing sounds any more
};

struct Rhythm {
  std::vector<Onset> onsets;  // in order of time
  std::vector<double> beats;  // seconds; from the start to the end of the clip
};

// Listens to the whole clip, so do it beside the game.
Rhythm FindRhythm(const Clip& clip);

}  // namespace engine
