// What one hears of a song before one sings it.
#pragma once
#include "score.h"
#include "signal.h"

namespace sound {

constexpr double previewLength = 20;  // seconds, from the beginning of the chorus

// `song` is the whole of it, band and voices together.
Stereo CutPreview(const Stereo& song, const Score& score);

}  // namespace sound
