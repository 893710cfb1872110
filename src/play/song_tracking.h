// What is counted of songs: where players begin, how far they come, and who gives up at the very first one.
#pragma once

namespace quorvel {

struct Play;

void TrackSongStart(const Play& play);
void TrackSongComplete(const Play& play, int score);
void TrackFirstSongFail(const Play& play, int score);

}  // namespace quorvel
