// Cuts the part of a finished song that one hears before one sings it: its chorus, which is where most of it
// sounds at once. The song itself is not rendered again.
//   cutter SCORE PARTS PREVIEW.ogg
#include <algorithm>
#include <iostream>

#include "score.h"
#include "sound_file.h"

using namespace sound;

namespace {

constexpr double length = 20, fadeIn = 0.05, fadeOut = 1.5;  // seconds
constexpr double ending = 8;                                 // that gives nothing away
constexpr int phrase = 4;                                    // bars

Stereo Together(Stereo song, const Stereo& voices) {
  for (std::size_t i = 0; i < voices.Size(); ++i) song.Add(i, voices.left[i], voices.right[i]);
  return song;
}

double Power(const Stereo& song, std::size_t from, std::size_t count) {
  double sum = 0;
  for (std::size_t i = from; i < std::min(from + count, song.Size()); ++i)
    sum += double(song.left[i]) * song.left[i] + double(song.right[i]) * song.right[i];
  return sum;
}

// It begins with a phrase, so that nobody is cut off in the middle of a word.
std::size_t FindChorus(const Stereo& song, const Score& score) {
  std::size_t best = 0;
  double most = 0;
  for (int bar = 0; bar < score.bars; bar += phrase) {
    const double start = score.timeline.Seconds(double(bar) * score.StepsPerBar());
    if (bar > 0 && start + length + ending > score.Seconds()) break;
    const double power = Power(song, Samples(start), Samples(length));
    if (power > most) {
      most = power;
      best = Samples(start);
    }
  }
  return best;
}

Stereo Cut(const Stereo& song, std::size_t from) {
  Stereo part(std::min(Samples(length), song.Size() - from));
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
  WriteOgg(arguments[3], Cut(song, FindChorus(song, score)));
  return 0;
} catch (const std::exception& error) {
  std::cerr << "cutter: " << error.what() << "\n";
  return 1;
}
