// A mixer without a device, whose sound is kept, and clips in which every moment can be found again.
#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/objects/world.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/mixer.h"

namespace engine {

struct Studio {
  Mixer mixer;  // outlives the sources
  World world;
  std::vector<float> heard;  // the left channel since the beginning

  AudioSource& Add(ClipPtr clip) {
    auto& source = Object::Make("source").Add<AudioSource>();
    source.SetClip(std::move(clip));
    return source;
  }

  // Runs `act` inside one frame of the given length, then mixes what that frame sounds like.
  template <class Act>
  void Frame(double seconds, Act act) {
    mixer.BeginFrame();
    act();
    mixer.EndFrame();
    rest += seconds * Clip::rate;
    const int frames = int(rest);
    rest -= frames;
    std::vector<float> stereo(2 * frames);
    mixer.Mix(stereo.data(), frames);
    for (int i = 0; i < frames; ++i) heard.push_back(stereo[2 * i]);
  }
  void Frame(double seconds) {
    Frame(seconds, [] {});
  }
  void Run(double seconds, double rate = 60) {
    for (int i = 0; i < std::lround(seconds * rate); ++i) Frame(1 / rate);
  }
  double rest = 0;
};

// Silence with one sample of full height at each of the given moments.
inline ClipPtr Clicks(double length, std::vector<double> moments) {
  std::vector<std::int16_t> samples(std::size_t(length * Clip::rate));
  for (double moment : moments) samples[std::size_t(std::lround(moment * Clip::rate))] = 16384;
  return std::make_shared<Clip>(std::move(samples));
}

// Where the clicks fell, in samples.
inline std::vector<long> FindClicks(const std::vector<float>& heard, float above = 0.3f) {
  std::vector<long> found;
  for (std::size_t i = 0; i < heard.size(); ++i)
    if (heard[i] > above) found.push_back(long(i));
  return found;
}

}  // namespace engine
