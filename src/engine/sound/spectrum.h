// What a clip sounds like at a moment, for things that dance to it. Ask at AudioSource::HeardTime().
#pragma once
#include <array>
#include <span>

#include "engine/media/clip.h"

namespace engine {

// From 0 for silence to 1 for the loudest square wave: the mean height of the samples around that time.
float Loudness(const Clip& clip, double time, double seconds = 0.05);

// The power of each frequency around that time; step i stands for i * spectrumStep Hz.
inline constexpr int spectrumSteps = 1024;  // of 43 ms: short enough for a drum, long enough for bass notes
inline constexpr double spectrumStep = Clip::rate / 2. / spectrumSteps;
using Powers = std::array<float, spectrumSteps>;
Powers PowersAt(const Clip& clip, double time);

// Splits the sound around that time into bands from low to high, each wider than the one before by the same
// factor, as the ear hears it. A pure tone of full height gives about 1 in its band.
void Spectrum(const Clip& clip, double time, std::span<float> bands);

}  // namespace engine
