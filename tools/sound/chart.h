// The chart file of a song at one difficulty.
#pragma once
#include <string>

#include "chart_notes.h"

namespace sound {

// Sections with notes, times in milliseconds.
std::string ChartText(const Score& score, Level level);

}  // namespace sound
