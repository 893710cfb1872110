/*
 * Turns steps into seconds under changing tempo and swing. Entry i of seconds_ is the time at
 * which entry i of changes_ begins, so both must grow together, and in order. Seconds finds the
 * last change at or before a step and adds what remains at that tempo.
 */
#include "timeline.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace sound {

namespace {

// At 120 bpm a step lasts 60 / 120 / 4 = 0.125 seconds.
double StepLength(int bpm) { return 60.0 / bpm / stepsPerBeat; }

}  // namespace

Timeline::Timeline(int bpm, double swing) : changes_{{0, bpm}}, seconds_{0}, swing_(swing) {}

void Timeline::ChangeTempo(double step, int bpm) {
  if (step < changes_.back().step) throw std::runtime_error("tempo changes are written in their order");
  if (bpm == changes_.back().bpm) return;
  double seconds = seconds_.back() + (step - changes_.back().step) * StepLength(changes_.back().bpm);
  // A second change at the same step replaces the first, so steps keep rising strictly.
  if (step == changes_.back().step) {
    changes_.back().bpm = bpm;
    return;
  }
  changes_.push_back({step, bpm});
  seconds_.push_back(seconds);
}

// Swing moves the second half of each beat; the beats themselves stay where they are.
double Timeline::Swung(double step) const {
  double beat = std::floor(step / stepsPerBeat) * stepsPerBeat, part = (step - beat) / stepsPerBeat;
  double swung = part < 0.5 ? part * 2 * swing_ : swing_ + (part - 0.5) * 2 * (1 - swing_);
  return beat + swung * stepsPerBeat;
}

// Needs a step of 0 or more, where the first change lies.
double Timeline::Seconds(double step) const {
  auto after = std::upper_bound(changes_.begin(), changes_.end(), step,
                                [](double s, const TempoChange& change) { return s < change.step; });
  auto index = std::size_t(after - changes_.begin() - 1);
  return seconds_[index] + (Swung(step) - changes_[index].step) * StepLength(changes_[index].bpm);
}

int Timeline::BpmAt(double step) const {
  int bpm = changes_.front().bpm;
  for (const TempoChange& change : changes_)
    if (change.step <= step) bpm = change.bpm;
  return bpm;
}

}  // namespace sound
