#include "pace.h"

#include <algorithm>
#include <cmath>

namespace engine {

double Pace::NextBegin(double length, int refresh) {
  period_ = refresh > 0 ? 1. / refresh : 0;
  length_ = length;
  if (period_ == 0 || held_ < leastSpare / 2) return began_ + length;  // the display takes them at any time
  length_ = std::max(std::round(length / period_), 1.) * period_;      // steady frames, near the wish
  return next_ + length_ - period_ - work_ - card_ - spare_;
}

void Pace::Shown(double began, double drawn, double taken) {
  const double late = taken - (next_ + length_ - period_);
  const bool isMissed = late > period_ / 2;  // it waited for the next turn
  began_ = began;

  // The longest counts, and is slowly forgotten.
  const double work = drawn - began;
  work_ = std::max(work, work_ + (work - work_) / 100);
  held_ += (taken - drawn - held_) / 16;
  spare_ = isMissed ? std::min(spare_ + 0.0005, period_ / 2) : std::max(spare_ * 0.9995, leastSpare);

  // A busy machine misses a turn now and then, a slow card each one until it gets more time. What it needs is
  // forgotten within minutes: each try with less costs a picture.
  missedInARow_ = isMissed ? missedInARow_ + 1 : 0;
  card_ = missedInARow_ >= 3 ? std::min(card_ + 0.002, length_) : card_ * 0.99995;

  // The display is never late. A program that it wakes may be, if the machine is busy.
  next_ = (late < 0 || isMissed ? taken : taken - late * 0.9) + period_;
}

}  // namespace engine
