#include "engine/sound/audio_source.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/mixer.h"

namespace engine {

REGISTER(AudioSource, Play, Pause, Stop, SetVolume, SetPitch)

namespace {

constexpr double endless = std::numeric_limits<double>::infinity();

std::int64_t Frames(double seconds) { return std::llround(seconds * Clip::rate); }

}  // namespace

void AudioSource::Created() { number_ = Mixer::The().Add(*this); }

void AudioSource::Enabled() {
  active_ = true;
  if (playWhenShown) Play();
}

void AudioSource::Disabled() {
  Stop();
  active_ = false;
}

void AudioSource::SetClip(ClipPtr newClip) {
  Stop();
  clip = std::move(newClip);
}

void AudioSource::Play() {
  if (!active_ || !clip || IsPlaying()) return;
  Anchor();
  if (from_ >= End()) from_ = 0;
  endAt_ = endless;
  running_ = true;
  ++run_;
}

void AudioSource::Pause() {
  Anchor();
  running_ = false;
}

void AudioSource::Stop() {
  running_ = false;
  from_ = 0;
}

double AudioSource::Time() const { return Folded(std::min(Reached(), End())); }

void AudioSource::SetTime(double seconds) {
  running_ = IsPlaying();
  from_ = std::clamp(seconds, 0.0, Length());
  start_ = Mixer::The().Now();
  ++run_;
}

void AudioSource::SetPitch(float newPitch) {
  Anchor();
  pitch = std::max(newPitch, 0.0f);
}

void AudioSource::SetLoop(bool on, double from, double to) {
  Anchor();
  from_ = Folded(from_);
  loop = on;
  loopFrom = from;
  loopTo = to;
}

void AudioSource::EndAt(double mixerTime) { endAt_ = mixerTime; }

double AudioSource::HeardTime() const {
  const double lag = std::max(heardAfter, Mixer::The().Output().latency * pitch);
  return Folded(std::clamp(Reached() - lag, 0.0, End()));
}

void AudioSource::Anchor() {
  const double reached = std::min(Reached(), End());
  running_ = IsPlaying();
  from_ = reached;
  start_ = Mixer::The().Now();
}

double AudioSource::Reached() const {
  return running_ ? from_ + (Mixer::The().Now() - start_) * pitch : from_;
}

double AudioSource::End() const {
  const double end = loop ? endless : Length();
  return running_ ? std::min(end, from_ + (endAt_ - start_) * pitch) : end;
}

double AudioSource::LoopTo() const { return loopTo > loopFrom ? std::min(loopTo, Length()) : Length(); }

double AudioSource::Folded(double reached) const {
  const double to = LoopTo(), lap = to - loopFrom;
  if (!loop || reached < to || lap <= 0) return reached;
  return loopFrom + std::fmod(reached - loopFrom, lap);
}

double AudioSource::Delay() const {
  return std::max(0.0, heardAfter - Mixer::The().Output().latency * pitch);
}

// The position reaches the end before the last sound does.
bool AudioSource::IsHeard() const {
  constexpr double untilMixed = 0.1;
  return running_ && clip && pitch > 0 && Reached() - Delay() < End() + untilMixed * pitch;
}

Voice AudioSource::MakeVoice() const {
  Voice voice;
  voice.source = number_;
  voice.run = run_;
  voice.clip = clip;
  voice.start = Frames(start_);
  voice.from = Frames(from_);
  voice.delay = Frames(Delay());
  if (End() < endless) voice.end = Frames(End());
  if (loop && loopFrom < LoopTo()) {
    voice.loopFrom = Frames(loopFrom);
    voice.loopTo = Frames(LoopTo());
  }
  voice.pitch = pitch;
  voice.volume = volume * Mixer::The().Gain(group);
  return voice;
}

// ---- all of them ----

std::uint32_t Mixer::Add(AudioSource& source) {
  sources_.push_back(source);
  return ++lastSource_;
}

void Mixer::Gather() {
  constexpr std::size_t mostVoices = 128;  // the oldest ones, music among them; more would only be noise
  next_.clear();
  std::erase_if(sources_, [](auto& source) { return !source; });
  for (auto& source : sources_)
    if (next_.size() < mostVoices && source->IsHeard()) next_.push_back(source->MakeVoice());
}

}  // namespace engine
