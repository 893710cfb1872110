#include "tones.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "words.h"

namespace sound {

namespace {

constexpr int tuneEvery = 16;  // samples between two changes of a moving filter: finer steps cannot be heard

// Up at once, held for the tone's length, then away.
class Envelope {
 public:
  Envelope(const Tone& tone, double attack, double release)
      : length_(tone.length), attack_(attack * sampleRate), release_(release) {}
  double operator()(std::size_t i) {
    double rise = std::min(1.0, double(i) / attack_);
    return i < length_ ? rise : rise * release_();
  }

 private:
  std::size_t length_;
  double attack_;
  Decay release_;
};

std::size_t WithTail(const Tone& tone, double seconds) { return tone.length + Samples(seconds); }

// A saw behind a closing filter, and a sine below it for weight.
void Bass(Stereo& out, const Tone& tone) {
  double frequency = Frequency(tone.key);
  Envelope loudness(tone, 0.003, 0.01);
  Decay bite(0.11);
  Filter filter(1600, 1.1);
  Saw saw;
  Sine sub;
  for (std::size_t i = 0; i < WithTail(tone, 0.05); ++i) {
    double opening = bite();
    if (i % tuneEvery == 0) filter.Tune(180 + 1500 * opening, 1.1);
    filter.Run(saw(frequency));
    double sample = std::tanh(1.5 * (filter.low * 0.8 + 0.7 * sub(frequency)));
    sample *= loudness(i) * tone.velocity;
    out.Add(tone.start + i, sample, sample);
  }
}

// Dry and hollow, for arcade machines and tight grooves.
void PulseBass(Stereo& out, const Tone& tone) {
  double frequency = Frequency(tone.key);
  Envelope loudness(tone, 0.002, 0.008);
  Decay bite(0.07);
  Filter filter(2500, 1.6);
  Pulse pulse(0.31);
  Sine sub;
  for (std::size_t i = 0; i < WithTail(tone, 0.04); ++i) {
    double opening = bite();
    if (i % tuneEvery == 0) filter.Tune(260 + 2400 * opening, 1.6);
    filter.Run(pulse(frequency));
    double sample = std::tanh(1.4 * (filter.low * 0.7 + 0.6 * sub(frequency)));
    sample *= loudness(i) * tone.velocity;
    out.Add(tone.start + i, sample, sample);
  }
}

// Six saws a few cents apart, spread over the room.
void Pad(Stereo& out, const Tone& tone) {
  constexpr int saws = 6;
  constexpr double centsApart = 5;
  for (int s = 0; s < saws; ++s) {
    double frequency = Frequency(tone.key + (s - (saws - 1) / 2.0) * centsApart / 100);
    double right = s % 2 ? 0.8 : 0.2;
    Envelope loudness(tone, 0.16, 0.1);
    Filter filter(900, 0.7);
    Saw saw(s * 0.17);
    for (std::size_t i = 0; i < WithTail(tone, 0.5); ++i) {
      if (i % tuneEvery == 0) filter.Tune(900 + 900 * std::min(1.0, double(i) / sampleRate), 0.7);
      filter.Run(saw(frequency));
      double sample = filter.low * loudness(i) * tone.velocity * 0.3;
      out.Add(tone.start + i, sample * (1 - right), sample * right);
    }
  }
}

// The short chord of a dance floor: two saws behind a filter that snaps shut.
void Stab(Stereo& out, const Tone& tone) {
  double frequency = Frequency(tone.key);
  Envelope loudness(tone, 0.002, 0.06);
  Decay snap(0.12);
  Filter filter(5000, 1.3);
  Saw first, second(0.4);
  for (std::size_t i = 0; i < WithTail(tone, 0.3); ++i) {
    double opening = snap();
    if (i % tuneEvery == 0) filter.Tune(500 + 4500 * opening, 1.3);
    filter.Run(first(frequency * 1.003) + second(frequency * 0.997));
    double sample = filter.low * (0.3 + 0.7 * opening) * loudness(i) * tone.velocity * 0.35;
    out.Add(tone.start + i, sample, sample);
  }
}

// The voice of the arcade: a pulse wave with a late, quick vibrato.
void Chip(Stereo& out, const Tone& tone) {
  double frequency = Frequency(tone.key);
  Envelope loudness(tone, 0.002, 0.015);
  Decay fade(0.5);
  Pulse pulse(0.25);
  Sine vibrato;
  for (std::size_t i = 0; i < WithTail(tone, 0.08); ++i) {
    double depth = std::clamp((double(i) / sampleRate - 0.18) / 0.1, 0.0, 1.0) * 0.006;
    double sample = pulse(frequency * (1 + depth * vibrato(6.5)));
    sample *= loudness(i) * (0.55 + 0.45 * fade()) * tone.velocity * 0.4;
    out.Add(tone.start + i, sample, sample);
  }
}

// A string: filtered noise that goes round a delay line one period long.
void Pluck(Stereo& out, const Tone& tone) {
  constexpr double ringing = 1.6, damping = 0.9965;
  double frequency = Frequency(tone.key), period = sampleRate / frequency - 0.5;
  std::size_t whole = std::size_t(period);
  double rest = period - double(whole);

  std::vector<double> line(whole + 2);
  Noise noise(std::uint32_t(tone.key * 977));
  Filter finger(2200 + frequency * 2, 0.7);
  for (double& sample : line) {
    finger.Run(noise());
    sample = finger.low;
  }

  Envelope loudness(tone, 0.0001, 0.06);
  double last = 0;
  for (std::size_t i = 0, at = 0; i < Samples(ringing); ++i, at = (at + 1) % line.size()) {
    double sample = line[(at + 1) % line.size()] * rest + line[(at + 2) % line.size()] * (1 - rest);
    last = 0.5 * (sample + last);
    line[at] = 0.5 * (sample + last) * damping;
    double heard = sample * loudness(i) * tone.velocity * 1.6;
    out.Add(tone.start + i, heard, heard);
  }
}

// Struck glass: one tone bent by another for a moment, and a bright partial that dies first.
void Bell(Stereo& out, const Tone& tone) {
  constexpr double ringing = 1.4;
  double frequency = Frequency(tone.key);
  Decay body(0.35), strike(0.05), glitter(0.07);
  for (std::size_t i = 0; i < Samples(ringing); ++i) {
    double t = double(i) / sampleRate;
    double bend = 0.9 * strike() * std::sin(tau * frequency * 3.01 * t);
    double sample = std::sin(tau * frequency * t + bend) * body();
    sample += 0.3 * std::sin(tau * frequency * 4.2 * t) * glitter();
    sample *= tone.velocity * 0.5 * std::min({1.0, t * 2000, (ringing - t) * 10});
    out.Add(tone.start + i, sample, sample);
  }
}

// Noise that climbs for as long as the note lasts, to lead into the next part of a song.
void Rise(Stereo& out, const Tone& tone) {
  Noise noise(std::uint32_t(tone.key));
  Filter wind(400, 1.5);
  for (std::size_t i = 0; i < tone.length; ++i) {
    double part = double(i) / double(tone.length);
    if (i % tuneEvery == 0) wind.Tune(400 * std::pow(18, part), 1.5);
    wind.Run(noise());
    double sample = wind.band * part * part * std::min(1.0, (1 - part) * 60) * tone.velocity;
    out.Add(tone.start + i, sample, sample);
  }
}

using Instrument = void (*)(Stereo&, const Tone&);
const std::map<std::string, Instrument> instruments = {
    {"bass", Bass}, {"pulsebass", PulseBass}, {"pad", Pad},   {"stab", Stab},
    {"chip", Chip}, {"pluck", Pluck},         {"bell", Bell}, {"rise", Rise},
};

}  // namespace

void NeedTone(const std::string& instrument) {
  if (!instruments.contains(instrument))
    throw std::runtime_error("there is no instrument '" + instrument + "'" +
                             Nearest(instrument, instruments));
}

void PlayTone(const std::string& instrument, Stereo& out, const Tone& tone) {
  NeedTone(instrument);
  instruments.at(instrument)(out, tone);
}

}  // namespace sound
