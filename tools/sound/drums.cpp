/*
 * Makes each drum from noise, filters, sines and decays, with no recordings. A kit entry gives a
 * length, a gain and a function that builds a fresh Strike; Record runs that Strike from its first
 * sample to its last, and PlayDrum lays the finished takes at the hits. A Strike carries its own
 * moving state, so it must be called once per sample and in order.
 */
#include "drums.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <stdexcept>

#include "words.h"

namespace sound {

namespace {

using Strike = std::function<double(double seconds)>;  // the drum skin after the strike, sample by sample

// The strike member is a factory, not the sound itself: each call returns a Strike whose noise,
// filters and decays start afresh, so one take leaves nothing behind for the next.
struct Drum {
  double seconds;
  double gain;
  Strike (*strike)(std::uint32_t seed);
};

// The pitch drops within a few hundredths of a second; a short click gives the attack.
Strike Kick(std::uint32_t seed) {
  return [noise = Noise(seed), click = Filter(3500, 0.7), body = Sine(), drop = Decay(0.024),
          fall = Decay(0.09), ring = Decay(0.15), attack = Decay(0.004)](double) mutable {
    click.Run(noise());
    double tone = body(46 + 190 * drop() + 40 * fall());
    // The tanh bends the boosted tone and holds it within 1, while the click is added after it and
    // stays undistorted.
    return std::tanh(1.6 * tone * ring()) + 0.35 * click.low * attack();
  };
}

// A boot on a wooden stage.
Strike Stomp(std::uint32_t seed) {
  return [noise = Noise(seed), boards = Filter(420, 1.4), body = Sine(), drop = Decay(0.02),
          ring = Decay(0.07), rattle = Decay(0.05)](double) mutable {
    boards.Run(noise());
    return body(70 + 60 * drop()) * ring() + 1.2 * boards.band * rattle();
  };
}

Strike Snare(std::uint32_t seed) {
  return [noise = Noise(seed), wires = Filter(3200, 0.6), air = Filter(900, 0.7), skin = Sine(),
          drop = Decay(0.02), ring = Decay(0.06), rattle = Decay(0.085)](double) mutable {
    // The two filters run in series: air gets the band that wires lets through, so wires has to
    // run first.
    wires.Run(noise());
    air.Run(wires.band);
    return 0.7 * skin(182 + 90 * drop()) * ring() + 1.5 * air.high * rattle();
  };
}

// Two sines and no noise, so the seed has nothing to vary here.
Strike Rim(std::uint32_t) {
  return [wood = Sine(), stick = Sine(0.25), ring = Decay(0.012)](double) mutable {
    return (wood(1680) + 0.8 * stick(480)) * ring();
  };
}

// Three hands that nearly meet, then the room.
Strike Clap(std::uint32_t seed) {
  return [noise = Noise(seed), palms = Filter(1500, 1.1)](double seconds) mutable {
    palms.Run(noise());
    double loudness = 0.6 * std::exp(-seconds / 0.09);
    // The loudest of the three hands and the room counts, not their sum, so the envelope never
    // passes 1. At 0.011 s the room stands at 0.53 and the second hand at 1; about 4 ms after the
    // third hand the room takes over.
    for (double hand : {0.0, 0.011, 0.023})
      if (seconds >= hand) loudness = std::max(loudness, std::exp(-(seconds - hand) / 0.005));
    return 1.6 * palms.band * loudness;
  };
}

// The values are template parameters because a kit entry holds a plain function pointer that takes
// only a seed. Dividing by 1000.0 matters: 18 / 1000 in integers would give a decay of 0.
template <int frequency, int milliseconds>
Strike Cymbal(std::uint32_t seed) {
  return [noise = Noise(seed), metal = Filter(frequency, 0.8),
          ring = Decay(milliseconds / 1000.0)](double) mutable {
    metal.Run(noise());
    return metal.high * ring();
  };
}

Strike Crash(std::uint32_t seed) {
  return [noise = Noise(seed), wash = Filter(5200, 0.6), sizzle = Filter(9000, 2),
          ring = Decay(0.55)](double) mutable {
    wash.Run(noise());
    sizzle.Run(noise());
    return (wash.high * 0.8 + sizzle.band * 0.4) * ring();
  };
}

Strike Shaker(std::uint32_t seed) {
  return [noise = Noise(seed), beads = Filter(6200, 1.2), ring = Decay(0.035)](double seconds) mutable {
    beads.Run(noise());
    return beads.band * std::min(1.0, seconds / 0.018) * ring();
  };
}

// Little bells on a wooden hoop.
Strike Tambourine(std::uint32_t seed) {
  return [noise = Noise(seed), bells = Filter(8200, 5), hoop = Filter(5400, 3), ring = Decay(0.07),
          knock = Decay(0.02)](double) mutable {
    // One draw feeds both filters; a second call would move the noise on and give the hoop another
    // sample than the bells.
    double shake = noise();
    bells.Run(shake);
    hoop.Run(shake);
    return 2.2 * bells.band * ring() + 1.2 * hoop.band * knock();
  };
}

Strike WoodBlock(std::uint32_t) {
  return [low = Sine(), high = Sine(), ring = Decay(0.018)](double) mutable {
    return (low(880) + 0.6 * high(1320)) * ring();
  };
}

// The clock's two halves: tick is bright, tock a fourth lower.
template <int frequency>
Strike Clockwork(std::uint32_t seed) {
  return [noise = Noise(seed), case_ = Filter(frequency, 14), gear = Sine(), ring = Decay(0.03),
          spring = Decay(0.008)](double) mutable {
    case_.Run(noise());
    return 1.5 * case_.band * ring() + 0.5 * gear(frequency * 2.7) * spring();
  };
}

template <int frequency>
Strike Tom(std::uint32_t seed) {
  return [noise = Noise(seed), stick = Filter(2000, 0.7), skin = Sine(), drop = Decay(0.05),
          ring = Decay(0.16), attack = Decay(0.01)](double) mutable {
    stick.Run(noise());
    return skin(frequency * (1 + 0.5 * drop())) * ring() + 0.4 * stick.band * attack();
  };
}

const std::map<std::string, Drum> kit = {
    {"kick", {0.42, 0.9, Kick}},
    {"stomp", {0.35, 0.8, Stomp}},
    {"snare", {0.3, 0.7, Snare}},
    {"rim", {0.08, 0.6, Rim}},
    {"clap", {0.3, 0.9, Clap}},
    {"hat", {0.09, 0.5, Cymbal<8500, 18>}},
    {"open", {0.35, 0.45, Cymbal<7200, 90>}},
    {"ride", {0.9, 0.35, Cymbal<6400, 260>}},
    {"crash", {2.2, 0.5, Crash}},
    {"shaker", {0.12, 0.5, Shaker}},
    {"tambourine", {0.3, 0.5, Tambourine}},
    {"wood", {0.12, 0.6, WoodBlock}},
    {"tick", {0.12, 0.6, Clockwork<2400>}},
    {"tock", {0.12, 0.6, Clockwork<1800>}},
    {"tom", {0.5, 0.8, Tom<130>}},
    {"floor", {0.6, 0.8, Tom<82>}},
};

// The last 5 ms fall in a straight line towards zero, since a drum may still ring when its length
// is over. For the rim, 0.08 s long, the factor is 0.5 at 0.0775 s.
std::vector<float> Record(const Drum& drum, std::uint32_t seed) {
  constexpr double fadeOut = 0.005;
  std::vector<float> take(Samples(drum.seconds));
  Strike strike = drum.strike(seed);
  for (std::size_t i = 0; i < take.size(); ++i) {
    double seconds = double(i) / sampleRate;
    take[i] = float(strike(seconds) * drum.gain * std::min(1.0, (drum.seconds - seconds) / fadeOut));
  }
  return take;
}

}  // namespace

void NeedDrum(const std::string& name) {
  if (!kit.contains(name)) throw std::runtime_error("there is no drum '" + name + "'" + Nearest(name, kit));
}

// Takes are dealt out by the place of a hit in the list, not by its time, so the seventh hit uses
// the first take again. The seeds are fixed at 1 to 6, which makes every call give the same sound.
void PlayDrum(const std::string& name, Stereo& out, const std::vector<Hit>& hits) {
  NeedDrum(name);
  const auto drum = kit.find(name);

  std::array<std::vector<float>, 6> takes;  // no two strikes in a row sound quite alike
  for (std::size_t i = 0; i < takes.size(); ++i) takes[i] = Record(drum->second, std::uint32_t(i + 1));
  for (std::size_t i = 0; i < hits.size(); ++i) {
    const auto& take = takes[i % takes.size()];
    for (std::size_t k = 0; k < take.size(); ++k) {
      double sample = take[k] * hits[i].velocity;
      out.Add(hits[i].start + k, sample, sample);
    }
  }
}

}  // namespace sound
