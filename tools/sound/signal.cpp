#include "signal.h"

#include <algorithm>

namespace sound {

void Stereo::Scale(double gain) {
  for (auto* side : {&left, &right})
    for (float& sample : *side) sample *= float(gain);
}

void Filter::Tune(double frequency, double sharpness) {
  slope_ = std::tan(std::numbers::pi * std::min(frequency / sampleRate, 0.45));
  damping_ = 1 / sharpness;
  scale_ = 1 / (1 + slope_ * (slope_ + damping_));
}

double Saw::operator()(double frequency) {
  double step = frequency / sampleRate;
  phase_ += step;
  if (phase_ >= 1) phase_ -= 1;
  double wave = 2 * phase_ - 1;
  // The jump is rounded off over one sample on each side, or high notes would ring with false tones.
  if (phase_ < step) {
    double t = phase_ / step;
    wave -= t + t - t * t - 1;
  } else if (phase_ > 1 - step) {
    double t = (phase_ - 1) / step;
    wave -= t * t + t + t + 1;
  }
  return wave;
}

}  // namespace sound
