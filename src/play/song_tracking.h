// What is counted of songs: where players begin, how far they come, and who gives up at the very first one.
#pragma once

namespace quorvel {

void TrackSongStart();
void TrackSongComplete(int score);
void TrackFirstSongFail(int score);

}  // namespace quorvel
