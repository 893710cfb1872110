// The chart of a recording for which nobody has written one: notes on what one hears, with both singers in
// turn.
#pragma once
#include "charts/chart_song.h"
#include "core/difficulty.h"
#include "engine/sound/rhythm.h"

namespace quorvel {

// `length` is that of the recording, in seconds. A chart without notes: there is nothing to sing to.
ChartSong HeardChart(const engine::Rhythm& rhythm, double length, Difficulty difficulty);

}  // namespace quorvel
