// How long the mixer needs for a second of sound.
#include <benchmark/benchmark.h>

#include <vector>

#include "engine/objects/world.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/mixer.h"
#include "engine/sound/spectrum.h"

using namespace engine;

// Times 64 looping sources that share one clip of noise while the mixer fills blocks of stereo
// samples, and separately a spectrum of the same kind of noise. Clip, sources and buffer are made
// before the timed loop, so only BeginFrame, EndFrame and Mix count.
static ClipPtr Noise() {
  std::vector<std::int16_t> samples;
  // The state restarts at 1, so each call makes the same noise. Shifting 32 bits by 18 leaves 14,
  // so samples lie between 0 and 16383.
  for (std::uint32_t i = 0, state = 1; i < 2 * 4 * Clip::rate; ++i)
    samples.push_back(std::int16_t((state = state * 1664525 + 1013904223) >> 18));
  return std::make_shared<Clip>(std::move(samples), 2);
}

static void MixSecond(benchmark::State& state, float pitch) {
  Mixer mixer;
  World world;
  const ClipPtr clip = Noise();
  for (int i = 0; i < 64; ++i) {
    auto& source = Object::Make("source").Add<AudioSource>();
    source.SetClip(clip);
    source.SetLoop(true);
    source.SetPitch(pitch);
    source.SetVolume(0.01f);
    source.Play();
  }
  // Each iteration mixes 60 blocks of 800 frames, 48,000 in all.
  std::vector<float> stereo(2 * 800);
  for (auto _ : state)
    for (int frame = 0; frame < 60; ++frame) {
      mixer.BeginFrame();
      mixer.EndFrame();
      mixer.Mix(stereo.data(), 800);
      benchmark::DoNotOptimize(stereo.data());
    }
}
BENCHMARK_CAPTURE(MixSecond, 64_sources, 1.0f)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MixSecond, 64_pitched_sources, 1.06f)->Unit(benchmark::kMillisecond);

static void LookAtSpectrum(benchmark::State& state) {
  const ClipPtr clip = Noise();
  float bands[12];
  for (auto _ : state) Spectrum(*clip, 1.5, bands);
}
BENCHMARK(LookAtSpectrum)->Unit(benchmark::kMicrosecond);
