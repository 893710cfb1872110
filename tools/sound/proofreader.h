// Looks for wrong notes in a score, since a build cannot listen.
#pragma once
#include <string>
#include <vector>

#include "score.h"

namespace sound {

struct Doubt {
  int line = 0;
  std::string reason;
};

// Sung notes that lie on the beat or last, and rub a semitone against what the band or the other singer
// plays. Many of them are meant; a wrong one stands out among its neighbours.
std::vector<Doubt> Proofread(const Score& score);

}  // namespace sound
