#include "engine/sound/spectrum.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <span>

namespace engine {

namespace {

constexpr int size = 2 * spectrumSteps;
constexpr double lowest = 40, highest = 16000;
struct Number {
  float re = 0, im = 0;
};
using Wave = Number[size];

// What is heard from this frame on, from -1 to 1: the mean of both channels.
std::array<float, size> Heard(const Clip& clip, std::int64_t first) {
  const int channels = clip.Channels();
  std::array<std::int16_t, 2 * size> samples;
  clip.Read(first, std::span(samples).first(std::size_t(size * channels)));
  std::array<float, size> heard{};
  for (int i = 0; i < size * channels; ++i)
    heard[std::size_t(i / channels)] += float(samples[std::size_t(i)]) / float(channels * 32768);
  return heard;
}

// The fast Fourier transform, in place. Numbers are multiplied by hand, since std::complex looks for
// infinities.
void Transform(Wave& wave) {
  for (int i = 1, mirrored = 0; i < size; ++i) {
    int bit = size / 2;
    for (; mirrored & bit; bit /= 2) mirrored ^= bit;
    mirrored ^= bit;
    if (i < mirrored) std::swap(wave[i], wave[mirrored]);
  }
  static const auto turns = [] {
    std::vector<Number> made(size);
    for (int i = 0; i < size; ++i) {
      const float angle = -2 * std::numbers::pi_v<float> * float(i) / size;
      made[i] = {std::cos(angle), std::sin(angle)};
    }
    return made;
  }();
  for (int length = 2; length <= size; length *= 2)
    for (int begin = 0; begin < size; begin += length)
      for (int i = 0; i < length / 2; ++i) {
        Number &even = wave[begin + i], &odd = wave[begin + i + length / 2];
        const Number& turn = turns[i * (size / length)];
        const Number turned{odd.re * turn.re - odd.im * turn.im, odd.re * turn.im + odd.im * turn.re};
        odd = {even.re - turned.re, even.im - turned.im};
        even = {even.re + turned.re, even.im + turned.im};
      }
}

}  // namespace

float Loudness(const Clip& clip, double time, double seconds) {
  const auto count = std::max<std::int64_t>(std::llround(seconds * Clip::rate), 1);
  const auto first = std::llround(time * Clip::rate) - count / 2;
  double sum = 0;
  for (std::int64_t done = 0; done < count; done += size) {
    const auto heard = Heard(clip, first + done);
    for (float sample : std::span(heard).first(std::size_t(std::min<std::int64_t>(size, count - done))))
      sum += sample * sample;
  }
  return float(std::sqrt(sum / double(count)));
}

Powers PowersAt(const Clip& clip, double time) {
  static const auto window = [] {
    std::array<float, size> made;
    for (int i = 0; i < size; ++i)
      made[std::size_t(i)] = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * float(i) / size);
    return made;
  }();
  const auto heard = Heard(clip, std::llround(time * Clip::rate) - size / 2);
  Wave wave;
  for (std::size_t i = 0; i < size; ++i) wave[i].re = window[i] * heard[i];
  Transform(wave);
  Powers powers;
  for (std::size_t i = 0; i < powers.size(); ++i)
    powers[i] = wave[i].re * wave[i].re + wave[i].im * wave[i].im;
  return powers;
}

void Spectrum(const Clip& clip, double time, std::span<float> bands) {
  const Powers powers = PowersAt(clip, time);

  const double factor = std::pow(highest / lowest, 1.0 / double(bands.size()));
  double edge = lowest * size / Clip::rate;
  for (float& band : bands) {
    const int from = int(std::lround(edge));
    edge *= factor;
    const int to = std::max(int(std::lround(edge)), from + 1);  // low bands may share a step of the transform
    float power = 0;
    for (int i = from; i < to; ++i) power += powers[std::size_t(i)];
    band = std::sqrt(power / 1.5f) * 4 / size;  // the window spreads a tone over three steps
  }
}

}  // namespace engine
