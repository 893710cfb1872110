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

template <int channels>
void AddPlain(float* stereo, int frames, const std::int16_t* samples, float gain, float gainStep) {
  for (int i = 0; i < frames; ++i) {
    const float level = (gain + gainStep * float(i)) * unit;
    stereo[2 * i] += level * samples[channels * i];
    stereo[2 * i + 1] += level * samples[channels * i + channels - 1];
  }
}

template <int channels>
void AddPitched(float* stereo, int frames, const Clip& clip, double spot, double step, float gain,
                float gainStep) {
  const std::int64_t last = clip.Frames() - 1;
  for (int i = 0; i < frames; ++i) {
    const double at = spot + step * i;
    const auto index = std::int64_t(at);
    const float part = float(at - double(index));
    const std::int16_t* const samples = clip.samples.data();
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
    const int run = int(std::clamp(std::ceil((edge - spot) / step), 1.0, double(frames - done)));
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
  const auto first = std::int64_t(spot);
  const bool plain = step == 1 && double(first) == spot;
  if (plain && clip->channels == 2)
    AddPlain<2>(stereo, frames, &clip->samples[first * 2], gain, gainStep);
  else if (plain)
    AddPlain<1>(stereo, frames, &clip->samples[first], gain, gainStep);
  else if (clip->channels == 2)
    AddPitched<2>(stereo, frames, *clip, spot, step, gain, gainStep);
  else
    AddPitched<1>(stereo, frames, *clip, spot, step, gain, gainStep);
}

}  // namespace engine
