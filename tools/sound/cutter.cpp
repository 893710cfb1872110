// Cuts the part of a finished song that one hears before one sings it: it begins with the chorus. The song
// itself is not rendered again.
//   cutter SCORE PARTS PREVIEW.ogg
#include <iostream>

#include "preview.h"
#include "sound_file.h"

using namespace sound;

namespace {

Stereo Together(Stereo song, const Stereo& voices) {
  for (std::size_t i = 0; i < voices.Size(); ++i) song.Add(i, voices.left[i], voices.right[i]);
  return song;
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) throw std::runtime_error("usage: cutter SCORE PARTS PREVIEW.ogg");
  const Score score = ReadScore(arguments[1]);
  const std::string tracks = std::string(arguments[2]) + "/Level/" + score.id;
  const Stereo song = Together(ReadSound(tracks + "_Inst.ogg"), ReadSound(tracks + "_Voices.ogg"));
  WriteOgg(arguments[3], CutPreview(song, score));
  return 0;
} catch (const std::exception& error) {
  std::cerr << "cutter: " << error.what() << "\n";
  return 1;
}
