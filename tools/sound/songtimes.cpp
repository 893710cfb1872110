// Writes when the notes of scores begin, a line for each: "salt-and-sparks 3.6364". Whatever listens to the
// songs can be measured by it.
//   songtimes OUT SCORE...
#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <set>

#include "score.h"

int main(int count, char** arguments) try {
  if (count < 3) throw std::runtime_error("usage: songtimes OUT SCORE...");
  std::ofstream out(arguments[1]);
  for (int i = 2; i < count; ++i) {
    const sound::Score score = sound::ReadScore(arguments[i]);
    std::set<double> times;
    for (auto& track : score.tracks)
      for (auto& note : track.notes) times.insert(score.timeline.Seconds(note.step));
    for (double time : times) out << fmt::format("{} {:.4f}\n", score.id, time);
  }
  return out.flush() ? 0 : 1;
} catch (const std::exception& error) {
  std::cerr << "songtimes: " << error.what() << "\n";
  return 1;
}
