// Reads charts in our own format: short keys, times in seconds, tempos carried by notes.
#pragma once
#include "charts/chart_notes.h"

namespace quorvel {

struct OwnChart : ChartNotes {
  int minLength = 0, numNote = 0, bpm = 120;
  float offsetSpeed = 0;
  std::string songName, singer;
};

// Passes over what is wrong, and tells it. None: that is no JSON at all.
std::optional<OwnChart> ReadOwnChart(const std::string& text, ChartFaults& faults);

}  // namespace quorvel
