// Chooses the notes that players hit from those that are sung, and the finger for each.
#pragma once
#include <string>
#include <vector>

#include "score.h"

namespace sound {

// Voice is no difficulty: it holds every sung note with its full length, for characters that sing with
// another voice.
enum class Level { Easy, Normal, Hard, Hell, Voice };

struct ChartNote {
  double step = 0;
  double holdSteps = 0;  // 0 is a short note
  int lane = 0;          // 0 left, 1 down, 2 up, 3 right
  int key = 60;
  Side side = Side::Player;
};

// The instruments whose strokes are notes to hit as well.
std::vector<std::string> TappedTracks(const Score& score, Level level);

// In order of time.
std::vector<ChartNote> ChartNotes(const Score& score, Level level);

// "-easy", "", "-hard", "-hell", "-voice"
std::string Suffix(Level level);

}  // namespace sound
