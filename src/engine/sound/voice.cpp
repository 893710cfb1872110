#include "engine/sound/voice.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// A curve through four neighbouring samples: a straight line would dull voices that are pitched.
float Between(float a, float b, float c, float d, float part) {
  const float slope = 0.5f * (c - a);
  const float bend = a - 2.5f * b + 2 * c - 0.5f * d;
  const float twist = 0.5f * (d - a) + 1.5f * (b - c);
  return ((twist * part + bend) * part + slope) * part + b;
}

constexpr float unit = 1 / 32768.0f;
constexpr double fadeLength = 256;  // frames of the clip
constexpr int mostRead = 4096;      // frames of the clip at a time
constexpr int neighbours = 4;       // that Between looks at

template <int channels>
void AddPlain(float* stereo, int frames, const std::int16_t* samples, float gain, float gainStep) {
  for (int i = 0; i < frames; ++i) {
    const float level = (gain + gainStep * float(i)) * unit;
    stereo[2 * i] += level * samples[channels * i];
    stereo[2 * i + 1] += level * samples[channels * i + channels - 1];
  }
}

template <int channels>
void AddPitched(float* stereo, int frames, const std::int16_t* samples, std::int64_t last, double spot,
                double step, float gain, float gainStep) {
  for (int i = 0; i < frames; ++i) {
    const double at = spot + step * i;
    const auto index = std::int64_t(at);
    const float part = float(at - double(index));
    const auto* a = samples + std::max<std::int64_t>(index - 1, 0) * channels;
    const auto* b = samples + std::min(index, last) * channels;
    const auto* c = samples + std::min(index + 1, last) * channels;
    const auto* d = samples + std::min(index + 2, last) * channels;
    const float level = (gain + gainStep * float(i)) * unit;
    const float left = Between(a[0], b[0], c[0], d[0], part);
    stereo[2 * i] += level * left;
    if constexpr (channels == 2)
      stereo[2 * i + 1] += level * Between(a[1], b[1], c[1], d[1], part);
    else
      stereo[2 * i + 1] += level * left;
  }
}

}  // namespace

double Voice::Folded(double position) const {
  if (loopTo <= loopFrom || position < double(loopTo)) return position;
  return double(loopFrom) + std::fmod(position - double(loopFrom), double(loopTo - loopFrom));
}

void Voice::Begin(std::int64_t moment) {
  // A sound that is not tied to the clock begins with its first sample, unless it has long begun unheard.
  if (delay == 0 && moment - start < Clip::rate / 10) late = moment - start;
  at = Position(moment);
  gain = at > 0 ? 0 : volume;  // inside the clip there may be loud sound at once
}

bool Voice::GoOn(const Voice& before, std::int64_t moment, int blend) {
  if (run != before.run || clip != before.clip) return false;
  late = before.late;
  // Every change of speed leaves a small gap. It is closed by running a little faster or slower for a moment.
  const double gap = Position(moment) - before.at;
  if (std::abs(gap) > 0.1 * blend) return false;
  at = before.at;
  gain = before.gain;
  return true;
}

void Voice::Mix(float* stereo, int frames, int blend, std::int64_t moment) {
  const double blended = Position(moment + blend);
  Add(stereo, blend, at, (blended - at) / blend, gain, volume);
  Add(stereo + 2 * blend, frames - blend, blended, pitch, volume, volume);
  at = Position(moment + frames);
  gain = volume;
}

// With what follows a little later: at the end of a loop that is its beginning.
void Voice::Expect(std::int64_t moment) const {
  for (const double later : {0, Clip::rate})
    clip->Expect(std::int64_t(Folded(std::max(Position(moment) + later, 0.0))));
}

void Voice::FadeOut(float* stereo, int blend) const { Add(stereo, blend, at, pitch, gain, 0); }

// A voice that is told to end before its clip does gets quiet towards that moment.
float Voice::Fading(double position) const {
  const bool isCutShort = end < clip->Frames() || (loopTo > loopFrom && end < never);
  return isCutShort ? float(std::clamp((double(end) - position) / fadeLength, 0.0, 1.0)) : 1;
}

void Voice::Add(float* stereo, int frames, double position, double step, float gain, float gainAfter) const {
  if (step <= 0) return;
  const float gainStep = (gainAfter - gain) / float(std::max(frames, 1));
  const auto clipEnd = double(clip->Frames());
  const double fadeFrom = double(end) - fadeLength;
  for (int done = 0; done < frames && position < double(end);) {
    const double spot = Folded(position);
    // As far as the next bend: the clip's beginning, the loop's or the clip's end, the fade or the voice's
    // end.
    double edge = spot < 0 ? 0 : spot < double(loopTo) ? double(loopTo) : clipEnd;
    edge = std::min(edge, spot + (position < fadeFrom ? fadeFrom : double(end)) - position);
    const double most = std::min(double(frames - done), std::max(mostRead / step, 1.0));
    const int run = int(std::clamp(std::ceil((edge - spot) / step), 1.0, most));
    if (spot >= 0 && spot < clipEnd) {
      const float from = (gain + gainStep * float(done)) * Fading(position);
      const float to = (gain + gainStep * float(done + run)) * Fading(position + step * run);
      AddRun(stereo + 2 * done, run, spot, step, from, (to - from) / float(run));
    }
    position += step * run;
    done += run;
  }
}

void Voice::AddRun(float* stereo, int frames, double spot, double step, float gain, float gainStep) const {
  const int channels = clip->Channels();
  const bool isPlain = step == 1 && std::floor(spot) == spot;
  const auto first = std::max<std::int64_t>(std::int64_t(spot) - (isPlain ? 0 : 1), 0);
  const auto end = std::int64_t(spot + step * (frames - 1)) + (isPlain ? 1 : neighbours - 1);
  const auto count = std::min(end, clip->Frames()) - first;
  std::int16_t samples[2 * (mostRead + neighbours)];
  clip->Read(first, {samples, std::size_t(count * channels)});
  if (isPlain && channels == 2)
    AddPlain<2>(stereo, frames, samples, gain, gainStep);
  else if (isPlain)
    AddPlain<1>(stereo, frames, samples, gain, gainStep);
  else if (channels == 2)
    AddPitched<2>(stereo, frames, samples, count - 1, spot - double(first), step, gain, gainStep);
  else
    AddPitched<1>(stereo, frames, samples, count - 1, spot - double(first), step, gain, gainStep);
}

}  // namespace engine
