#include "engine/sound/rhythm.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "engine/sound/spectrum.h"

namespace engine {

namespace {

constexpr double hop = 0.01;  // seconds from one look at the sound to the next
constexpr int bandsPerOctave = 12, octaves = 8, bandCount = bandsPerOctave * octaves;
constexpr double lowest = 40;
using Bands = std::array<float, bandCount>;

// As the ear hears it: a step is as large from soft to louder as from loud to very loud.
Bands BandsAt(const Clip& clip, double time) {
  const Powers powers = PowersAt(clip, time);
  Bands bands;
  double edge = lowest / spectrumStep;
  for (float& band : bands) {
    const int from = int(std::lround(edge));
    edge *= std::exp2(1. / bandsPerOctave);
    const int to = std::max(int(std::lround(edge)), from + 1);
    float power = 0;
    for (int i = from; i < std::min(to, spectrumSteps); ++i) power += powers[std::size_t(i)];
    band = std::log10(1 + std::sqrt(power));
  }
  return bands;
}

// What begins at one look at the sound, and how much is heard then.
struct Rise {
  float strength = 0, pitch = 0, loudness = 0;
};

// How much begins between two looks. A voice that slides to the next band does not begin anew.
Rise RiseBetween(const Bands& before, const Bands& now) {
  Rise rise;
  float weighted = 0;
  for (int i = 0; i < bandCount; ++i) {
    float loudest = 0;
    for (int near = std::max(0, i - 2); near <= std::min(bandCount - 1, i + 2); ++near)
      loudest = std::max(loudest, before[std::size_t(near)]);
    const float more = std::max(0.f, now[std::size_t(i)] - loudest);
    rise.strength += more;
    rise.loudness += now[std::size_t(i)];
    weighted += more * float(i);
  }
  if (rise.strength > 0) rise.pitch = weighted / rise.strength / bandsPerOctave;
  return rise;
}

std::vector<Rise> RisesIn(const Clip& clip) {
  constexpr std::size_t apart = 2;  // looks: neighbours share most of their samples
  std::vector<Bands> last(apart);
  std::vector<Rise> rises;
  const auto count = std::size_t(clip.Length() / hop) + 1;
  for (std::size_t i = 0; i < count; ++i) {
    const Bands now = BandsAt(clip, double(i) * hop);
    rises.push_back(RiseBetween(last[i % apart], now));
    last[i % apart] = now;
  }
  return rises;
}

// How much each look stands out from those around it, in parts of what does so usually.
std::vector<float> Accents(const std::vector<Rise>& rises) {
  constexpr int before = 10, after = 7;
  const int count = int(rises.size());
  std::vector<double> sums(rises.size() + 1);
  for (int i = 0; i < count; ++i)
    sums[std::size_t(i) + 1] = sums[std::size_t(i)] + rises[std::size_t(i)].strength;
  std::vector<float> accents(rises.size());
  double squares = 0;
  for (int i = 0; i < count; ++i) {
    const int from = std::max(0, i - before), to = std::min(count, i + after + 1);
    const double usual = (sums[std::size_t(to)] - sums[std::size_t(from)]) / (to - from);
    float& accent = accents[std::size_t(i)];
    accent = std::max(0.f, float(rises[std::size_t(i)].strength - usual));
    squares += accent * accent;
  }
  const float deviation = std::max(1e-3f, float(std::sqrt(squares / std::max(count, 1))));
  for (float& accent : accents) accent /= deviation;
  return accents;
}

void MeasureLengths(std::vector<Onset>& onsets, const std::vector<Rise>& rises) {
  constexpr float faded = 0.6f;  // of the loudness with which it began
  for (std::size_t n = 0; n < onsets.size(); ++n) {
    const auto from = std::size_t(std::lround(onsets[n].time / hop)) + 2;  // it is whole then
    const auto to = n + 1 < onsets.size() ? std::size_t(std::lround(onsets[n + 1].time / hop)) : rises.size();
    std::size_t end = from;
    while (end < to && rises[end].loudness > rises[from].loudness * faded) ++end;
    onsets[n].length = float(double(end) * hop - onsets[n].time);
  }
}

std::vector<Onset> PeaksOf(const std::vector<float>& accents, const std::vector<Rise>& rises) {
  constexpr int around = 3;  // looks
  constexpr float least = 0.5f;
  constexpr double late = 0.004;  // measured with our own songs, whose scores say when a note begins
  std::vector<Onset> onsets;
  const int count = int(accents.size());
  for (int i = 0; i < count; ++i) {
    const auto at = accents.begin() + i;
    const auto from = accents.begin() + std::max(0, i - around),
               to = accents.begin() + std::min(count, i + around + 1);
    if (*at < least || std::max_element(from, to) != at) continue;
    onsets.push_back({i * hop - late, *at, rises[std::size_t(i)].pitch});
  }
  MeasureLengths(onsets, rises);
  return onsets;
}

// How much of the rhythm comes again after so many looks.
std::vector<double> Repetition(const std::vector<float>& accents, std::size_t longest) {
  std::vector<double> exact(longest + 2), near(longest + 1);
  for (std::size_t lag = 0; lag < exact.size(); ++lag)
    for (std::size_t i = lag; i < accents.size(); ++i) exact[lag] += accents[i] * accents[i - lag];
  for (std::size_t lag = 1; lag < near.size(); ++lag)
    near[lag] = exact[lag - 1] + exact[lag] + exact[lag + 1];
  return near;
}

// Of all tempos the one in which the most comes again, one, two, four and eight beats later; and among its
// doubles and halves one that people clap to. In looks.
double BeatLength(const std::vector<float>& accents) {
  constexpr double shortest = 30, longest = 100;  // 200 to 60 beats a minute
  constexpr double usual = 45, spread = 1.2;      // octaves
  const std::vector<double> again = Repetition(accents, std::size_t(8 * longest));
  double best = 0, found = usual;
  for (double length = shortest; length <= longest; length += 0.125) {
    double sum = 0;
    for (int beats : {1, 2, 4, 8}) sum += again[std::size_t(std::lround(beats * length))];
    sum *= std::exp(-0.5 * std::pow(std::log2(length / usual) / spread, 2));
    if (sum > best) best = sum, found = length;
  }
  return found;
}

// The chain of beats that meets the most strokes. Its tempo follows the band, which may play faster and
// faster, but never leaps with a single stroke.
std::vector<double> BeatsOf(const std::vector<float>& accents) {
  constexpr double steadiness = 3000, farthestTempo = 1.6;
  const double usual = BeatLength(accents);
  const int count = int(accents.size()), shortest = int(usual / farthestTempo);
  const int lengths = int(usual * farthestTempo) - shortest + 1, mostChange = 4;
  // The best chain that ends at a look with a beat of a certain length, and the length of the beat before.
  struct Chain {
    float score = 0;
    std::int16_t before = -1;
  };
  std::vector<Chain> chains(std::size_t(count * lengths));
  const auto at = [&](int look, int length) -> Chain& {
    return chains[std::size_t(look * lengths + length)];
  };
  for (int i = 0; i < count; ++i)
    for (int length = 0; length < lengths; ++length) {
      const int last = i - shortest - length;
      Chain& chain = at(i, length);
      if (last >= 0)
        for (int before = std::max(0, length - mostChange);
             before <= std::min(lengths - 1, length + mostChange); ++before) {
          const double change = std::log(double(shortest + length) / (shortest + before));
          const float score = at(last, before).score - float(steadiness * change * change);
          if (score > chain.score) chain = {score, std::int16_t(before)};
        }
      chain.score += accents[std::size_t(i)];
    }
  int last = count - 1, length = 0;
  for (int i = std::max(0, count - shortest - lengths); i < count; ++i)
    for (int each = 0; each < lengths; ++each)
      if (at(i, each).score > at(last, length).score) last = i, length = each;
  std::vector<double> beats;
  for (int before = 0; last >= 0 && before >= 0; length = before) {
    beats.push_back(last * hop);
    before = at(last, length).before;
    last -= shortest + length;
  }
  std::ranges::reverse(beats);
  return beats;
}

}  // namespace

Rhythm FindRhythm(const Clip& clip) {
  const std::vector<Rise> rises = RisesIn(clip);
  const std::vector<float> accents = Accents(rises);
  return {PeaksOf(accents, rises), BeatsOf(accents)};
}

}  // namespace engine
