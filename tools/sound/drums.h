// The drum kit.
#pragma once
#include <string>
#include <vector>

#include "signal.h"

namespace sound {

struct Hit {
  std::size_t start = 0;
  double velocity = 1;
};

void NeedDrum(const std::string& name);  // throws when the kit has no such drum

// Plays the hits on one drum of the kit.
void PlayDrum(const std::string& name, Stereo& out, const std::vector<Hit>& hits);

}  // namespace sound
