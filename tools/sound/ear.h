// Whether one hears what one is asked to tap: instruments that give notes to the hands, next to the rest
// of the band.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "score.h"
#include "signal.h"

namespace sound {

// By how many dB each stroke of an instrument stands out, by its step.
using Strokes = std::map<int, double>;

class Ear {
 public:
  explicit Ear(const Score& score);
  void Hear(const Track& track, const Stereo& sound);
  std::map<std::string, Strokes> Compare() const;

 private:
  const Score& score_;
  std::set<std::string> names_;  // of all that stand in a chart
  std::vector<float> all_;
  std::map<std::string, std::vector<float>> tapped_;
};

// One line for each stroke.
std::string TextOf(const std::map<std::string, Strokes>& heard);
std::map<std::string, Strokes> ReadStrokes(const std::string& file);

}  // namespace sound
