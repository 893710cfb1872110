// For those who make songs: a beatmap, with the music and the hit sounds beside it, becomes a song and is
// played.
#pragma once

namespace quorvel {

void AddBeatmapCommand();

}  // namespace quorvel
