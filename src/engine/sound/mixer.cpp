#include "engine/sound/mixer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int blendFrames = 256;  // 5 ms: too short to be noticed, too long to click

// Several loud tracks together can pass the limit. Rounding their peaks is softer than cutting them.
void RoundPeaks(float* samples, int count) {
  constexpr float knee = 0.9f, room = 1 - knee;
  for (int i = 0; i < count; ++i)
    if (const float size = std::abs(samples[i]); size > knee)
      samples[i] = std::copysign(knee + room * std::tanh((size - knee) / room), samples[i]);
}

double SystemTime() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double InSeconds(std::int64_t frames) { return double(frames) / Clip::rate; }

}  // namespace

void Mixer::BeginFrame() {
  std::lock_guard lock(mutex_);
  now_ = std::max(now_, output_.HasDevice() ? clock_.At(SystemTime()) : InSeconds(mixed_));
}

void Mixer::EndFrame() {
  Gather();
  if (output_.HasDevice())  // nobody else mixes in haste
    for (const Voice& voice : next_) voice.Expect(std::int64_t(now_ * Clip::rate));
  std::lock_guard lock(mutex_);
  std::swap(next_, handedOver_);
  isNew_ = true;
}

void Mixer::Advance(double seconds) {
  std::lock_guard lock(mutex_);
  rest_ += seconds * Clip::rate;
  const double whole = std::floor(rest_);
  mixed_ += std::int64_t(whole);
  rest_ -= whole;
}

void Mixer::Serve(float* stereo, int frames) {
  {
    std::lock_guard lock(mutex_);
    clock_.Served(SystemTime(), InSeconds(mixed_), InSeconds(frames));
  }
  Mix(stereo, frames);
}

void Mixer::Mix(float* stereo, int frames) {
  std::fill_n(stereo, 2 * frames, 0.0f);
  if (frames <= 0) return;
  std::int64_t moment;
  bool isNew;
  {
    std::lock_guard lock(mutex_);
    moment = mixed_;
    mixed_ += frames;
    isNew = std::exchange(isNew_, false);
    if (isNew) {
      std::swap(before_, handedOver_);
      std::swap(before_, playing_);
    }
  }
  const int blend = std::min(frames, blendFrames);
  if (isNew) GoOn(stereo, blend, moment);
  for (Voice& voice : playing_) voice.Mix(stereo, frames, blend, moment);
  RoundPeaks(stereo, 2 * frames);
}

// Both lists are sorted by source.
void Mixer::GoOn(float* stereo, int blend, std::int64_t moment) {
  auto before = before_.begin();
  for (Voice& voice : playing_) {
    for (; before != before_.end() && before->source < voice.source; ++before) before->FadeOut(stereo, blend);
    const bool known = before != before_.end() && before->source == voice.source;
    if (!known) {
      voice.Begin(moment);
    } else if (!voice.GoOn(*before, moment, blend)) {
      before->FadeOut(stereo, blend);
      voice.Begin(moment);
    }
    if (known) ++before;
  }
  for (; before != before_.end(); ++before) before->FadeOut(stereo, blend);
}

void Mixer::SetOutput(AudioOutput output) {
  output_ = std::move(output);
  clock_.Restart();
  outputChanged();
}

void Mixer::SetLevel(const std::string& group, float decibels) {
  gains_[group] = decibels <= -80 ? 0 : std::pow(10.0f, decibels / 20);
}

float Mixer::Gain(const std::string& group) const {
  if (group.empty()) return 1;
  const auto found = gains_.find(group);
  return found == gains_.end() ? 1 : found->second;
}

}  // namespace engine
