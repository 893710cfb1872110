// The mixing desk: levels, room, ducking and the limiter at the end.
#pragma once
#include <utility>
#include <vector>

#include "signal.h"

namespace sound {

// `pan` goes from -1 (left) to 1 (right).
void Mix(Stereo& out, const Stereo& in, double gain, double pan = 0);

// Gives a sound from one point some width: what lies above the bass is heard a moment later, on one side as
// it is and on the other upside down. Both cancel out where there is a single loudspeaker.
void Spread(Stereo& sound, double width, double seconds);

// Makes room for the kick drum: the sound dips at each of these samples and comes back.
void Duck(Stereo& sound, const std::vector<std::size_t>& kicks, double depth);

// Makes room for a voice: the sound is softer by this part while somebody sings, and comes back in the
// breaths.
void StepBack(Stereo& sound, const std::vector<std::pair<std::size_t, std::size_t>>& sung, double depth);

// Loudness of the parts that sound, in LUFS (ITU-R BS.1770, gated); -120 is silence.
double Loudness(const Stereo& sound);
bool SetLoudness(Stereo& sound, double lufs);  // false: it is silent

// The highest point of the wave between the samples, in dB of full scale.
double TruePeak(const Stereo& sound);

// Turns the sound into its echo in a room; `seconds` is how long the echo takes to fall by 60 dB.
void Reverberate(Stereo& sound, double seconds);

// Keeps the tracks, and their sum, below the ceiling by turning all of them down together for a moment. With
// each sample they come back by that part of the way.
void Limit(const std::vector<Stereo*>& tracks, double ceilingDecibels, double release = 0.0002);

// Lifts everything above the frequency.
void Brighten(Stereo& sound, double frequency, double decibels);

void FadeOut(Stereo& sound, double seconds);

}  // namespace sound
