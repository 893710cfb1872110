// Cuts the part of a finished song that one hears before one sings it: it begins with the chorus. The song
// itself is not rendered again.
//   cutter SCORE PARTS PREVIEW.ogg
#include <algorithm>
#include <iostream>

#include "score.h"
#include "sound_file.h"

using namespace sound;

namespace {

constexpr double fadeIn = 0.05, fadeOut = 1.5;  // seconds

Stereo Together(Stereo song, const Stereo& voices) {
  for (std::size_t i = 0; i < voices.Size(); ++i) song.Add(i, voices.left[i], voices.right[i]);
  return song;
}

Stereo Cut(const Stereo& song, std::size_t from) {
  Stereo part(std::min(Samples(previewLength), song.Size() - from));
  for (std::size_t i = 0; i < part.Size(); ++i) {
    const double in = double(i) / double(Samples(fadeIn)),
                 out = double(part.Size() - i) / double(Samples(fadeOut));
    const double gain = std::min({in, out, 1.0});
    part.Add(i, song.left[from + i] * gain, song.right[from + i] * gain);
  }
  return part;
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) throw std::runtime_error("usage: cutter SCORE PARTS PREVIEW.ogg");
  const Score score = ReadScore(arguments[1]);
  const std::string tracks = std::string(arguments[2]) + "/Level/" + score.id;
  const Stereo song = Together(ReadSound(tracks + "_Inst.ogg"), ReadSound(tracks + "_Voices.ogg"));
  WriteOgg(arguments[3], Cut(song, Samples(score.timeline.Seconds(score.chorus))));
  return 0;
} catch (const std::exception& error) {
  std::cerr << "cutter: " << error.what() << "\n";
  return 1;
}
