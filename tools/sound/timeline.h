// When each step of a song is heard. A step is a sixteenth note; tempo and swing decide its time.
#pragma once
#include <vector>

namespace sound {

inline constexpr int stepsPerBeat = 4;

struct TempoChange {
  double step = 0;
  int bpm = 120;
};

class Timeline {
 public:
  // With swing 0.5 eighths are even, with 0.667 they go in triplets.
  explicit Timeline(int bpm = 120, double swing = 0.5);

  void ChangeTempo(double step, int bpm);  // in order
  double Seconds(double step) const;
  int BpmAt(double step) const;
  const std::vector<TempoChange>& Changes() const { return changes_; }  // the first is the start

 private:
  double Swung(double step) const;

  std::vector<TempoChange> changes_;
  std::vector<double> seconds_;  // of each change
  double swing_;
};

}  // namespace sound
