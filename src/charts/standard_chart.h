// Reads charts in the format that many games share: sections of the song, times in milliseconds.
#pragma once
#include "charts/chart_notes.h"
#include "charts/level_song.h"

namespace quorvel {

bool IsStandardChart(const std::string& text);

struct StandardChart : ChartNotes {
  LevelSong level;
};

// Passes over what is wrong, and tells it. None: there is no song in it.
std::optional<StandardChart> ReadStandardChart(const std::string& text, ChartFaults& faults);

}  // namespace quorvel
