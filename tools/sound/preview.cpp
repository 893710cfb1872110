#include "preview.h"

#include <algorithm>

namespace sound {

Stereo CutPreview(const Stereo& song, const Score& score) {
  constexpr double fadeIn = 0.05, fadeOut = 1.5;  // seconds
  const std::size_t from = std::min(Samples(score.timeline.Seconds(score.chorus)), song.Size());
  Stereo part(std::min(Samples(previewLength), song.Size() - from));
  for (std::size_t i = 0; i < part.Size(); ++i) {
    const double in = double(i) / double(Samples(fadeIn)),
                 out = double(part.Size() - i) / double(Samples(fadeOut));
    const double gain = std::min({in, out, 1.0});
    part.Add(i, song.left[from + i] * gain, song.right[from + i] * gain);
  }
  return part;
}

}  // namespace sound
