// What every sound here is made of: stereo samples, noise, filters and oscillators, all at 48 kHz.
// Nothing is random that is not seeded: the same source always gives the same sound.
#pragma once
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

namespace sound {

inline constexpr double sampleRate = 48000;
inline constexpr double tau = 2 * std::numbers::pi;

inline std::size_t Samples(double seconds) { return std::size_t(std::llround(seconds * sampleRate)); }
inline double Decibels(double db) { return std::pow(10, db / 20); }
inline double Frequency(double key) { return 440 * std::pow(2, (key - 69) / 12); }

struct Stereo {
  std::vector<float> left, right;

  explicit Stereo(std::size_t size = 0) : left(size), right(size) {}
  std::size_t Size() const { return left.size(); }
  void Resize(std::size_t size) {
    left.resize(size);
    right.resize(size);
  }
  // What sounds on after the end is dropped.
  void Add(std::size_t at, double l, double r) {
    if (at >= left.size()) return;
    left[at] += float(l);
    right[at] += float(r);
  }
  void Scale(double gain);
};

// White noise from -1 to 1.
class Noise {
 public:
  explicit Noise(std::uint32_t seed) : state_(seed * 2654435761u + 12345u) {}
  double operator()() {
    state_ ^= state_ << 13;
    state_ ^= state_ >> 17;
    state_ ^= state_ << 5;
    return state_ / 2147483648.0 - 1;
  }

 private:
  std::uint32_t state_;
};

// Falls from 1 to 1/e in the given time, one step a sample.
class Decay {
 public:
  explicit Decay(double seconds) : factor_(std::exp(-1 / (seconds * sampleRate))) {}
  double operator()() {
    double now = value_;
    value_ *= factor_;
    return now;
  }

 private:
  double value_ = 1, factor_;
};

// Splits a signal into what lies below, around and above one frequency.
class Filter {
 public:
  Filter(double frequency, double sharpness) { Tune(frequency, sharpness); }
  void Tune(double frequency, double sharpness);
  void Run(double in) {
    double v1 = scale_ * (first_ + slope_ * (in - second_)), v2 = second_ + slope_ * v1;
    first_ = 2 * v1 - first_;
    second_ = 2 * v2 - second_;
    low = v2;
    band = v1 * damping_;
    high = in - damping_ * v1 - v2;
  }
  double low = 0, band = 0, high = 0;

 private:
  double first_ = 0, second_ = 0, slope_ = 0, damping_ = 0, scale_ = 0;
};

// Oscillators keep their own phase, so the frequency may change from sample to sample.
class Sine {
 public:
  explicit Sine(double phase = 0) : phase_(phase) {}
  double operator()(double frequency) {
    phase_ += frequency / sampleRate;
    if (phase_ >= 1) phase_ -= 1;
    return std::sin(tau * phase_);
  }

 private:
  double phase_;
};

class Saw {
 public:
  explicit Saw(double phase = 0) : phase_(phase) {}
  double operator()(double frequency);

 private:
  double phase_;
};

// A pulse wave is the difference of two saws; `width` is the part of the period that is up.
class Pulse {
 public:
  explicit Pulse(double width) : up_(0), down_(width) {}
  double operator()(double frequency) { return (up_(frequency) - down_(frequency)) * 0.7; }

 private:
  Saw up_, down_;
};

}  // namespace sound
