#include "charts/heard_chart.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"

namespace quorvel {

namespace {

// As dense as the charts of our own songs.
struct Density {
  double perSecond, nearest;  // notes; seconds from one to the next
};
constexpr Density densities[] = {{1.6, 0.35}, {2.3, 0.22}, {3.5, 0.16}, {4.8, 0.11}};  // by Difficulty

// The first notes need time to come, the last ones to be hit.
constexpr double quietStart = 2, quietEnd = 1.5;

// ---- which notes ----

// What stands out among its neighbours counts, so that a soft verse has its notes, too. Strokes on the beat
// come first, and then those between two beats. 0: next to them nobody hears it.
double WeightOf(const Onset& onset, const Rhythm& rhythm) {
  constexpr double around = 3, onGrid = 0.04;
  float loudest = 0;
  auto near = std::ranges::lower_bound(rhythm.onsets, onset.time - around, {}, &Onset::time);
  for (; near != rhythm.onsets.end() && near->time < onset.time + around; ++near)
    loudest = std::max(loudest, near->strength);
  constexpr double faintest = 0.1;
  const double weight = onset.strength / loudest;
  if (weight < faintest) return 0;
  const auto next = std::ranges::lower_bound(rhythm.beats, onset.time - onGrid);
  if (next == rhythm.beats.end() || next == rhythm.beats.begin()) return weight;
  if (std::abs(*next - onset.time) < onGrid) return weight * 1.5;
  return std::abs((*next + next[-1]) / 2 - onset.time) < onGrid ? weight * 1.2 : weight;
}

std::vector<Onset> Choose(const Rhythm& rhythm, double length, Density density) {
  std::vector<std::pair<double, const Onset*>> best;
  for (const Onset& onset : rhythm.onsets)
    if (const double weight = WeightOf(onset, rhythm);
        weight > 0 && onset.time > quietStart && onset.time < length - quietEnd)
      best.emplace_back(weight, &onset);
  std::ranges::stable_sort(best, std::greater(), &std::pair<double, const Onset*>::first);

  const auto wanted = std::size_t(density.perSecond * length);
  std::vector<Onset> chosen;  // in order of time
  for (auto& [weight, onset] : best) {
    if (chosen.size() >= wanted) break;
    const auto next = std::ranges::lower_bound(chosen, onset->time, {}, &Onset::time);
    const bool isFree = (next == chosen.end() || next->time - onset->time >= density.nearest) &&
                        (next == chosen.begin() || onset->time - next[-1].time >= density.nearest);
    if (isFree) chosen.insert(next, *onset);
  }
  return chosen;
}

// ---- their lanes ----

// From the left for low notes to the right for high ones, a quarter of them in each lane: how far they are
// apart does not count, since most sounds of a drum kit are either very low or very high. What sounds the
// same goes from lane to lane.
int LaneOf(const Onset& note, std::span<const Onset> among) {
  const auto below = std::ranges::count_if(among, [&](const Onset& other) {
    return std::pair(other.pitch, other.time) < std::pair(note.pitch, note.time);
  });
  return int((2 * below + 1) * Lanes::count / (2 * std::ssize(among)));
}

void AddNotes(Note& section, std::span<const Onset> notes, std::span<const Onset> among, double beat) {
  constexpr double fingerRest = 0.2, shortestHold = 1.5, longestHold = 4;  // seconds; beats
  for (std::size_t i = 0; i < notes.size(); ++i) {
    const Onset& note = notes[i];
    auto& entries = section.sectionNotes.entries;
    int lane = LaneOf(note, among);
    if (i > 0 && note.time - notes[i - 1].time < fingerRest && entries.back().noteId == lane)
      lane = (lane + 1) % Lanes::count;
    double hold = std::min<double>(note.length - fingerRest, longestHold * beat);
    if (hold < shortestHold * beat) hold = 0;
    entries.push_back({std::round(note.time * 1000), lane, std::round(hold * 1000)});
  }
}

// ---- sections ----

// Whole tempos, four beats each, that never leave the beats which are heard: dancers and stages count by
// them.
struct Bar {
  double from, to;
  int bpm;
};

std::vector<Bar> BarsOf(const Rhythm& rhythm, double length) {
  constexpr int beats = 4;
  const double beat = rhythm.beats.size() < 2
                          ? 0.5
                          : (rhythm.beats.back() - rhythm.beats.front()) / double(rhythm.beats.size() - 1);
  const double offset = rhythm.beats.empty() ? 0 : std::fmod(rhythm.beats.front(), beat);
  auto heard = [&](double after) {  // the beat next to this time
    const auto next = std::ranges::lower_bound(rhythm.beats, after - beat / 2);
    return next == rhythm.beats.end() || *next > after + beat / 2 ? after : *next;
  };
  // The lead-in of the file and the first bar share a tempo. They end on a beat, wherever the first one is.
  std::vector<Bar> bars;
  const double lead = heard(offset + (2 * beats - (offset > beat / 2)) * beat);
  const int first = int(std::lround(60 * 2 * beats / lead));
  double at = 60. * 2 * beats / first;
  bars.push_back({0, at, first});
  while (at < length) {
    const double end = heard(at + beats * beat);
    const int bpm = std::max(1, int(std::lround(60 * beats / (end - at))));
    bars.push_back({at, at + 60. * beats / bpm, bpm});
    at = bars.back().to;
  }
  return bars;
}

}  // namespace

ChartSong HeardChart(const Rhythm& rhythm, double length, Difficulty difficulty) {
  constexpr double shortestTurn = 3.5;  // seconds
  constexpr std::size_t fewest = 8;
  const std::vector<Onset> notes = Choose(rhythm, length, densities[std::size_t(difficulty)]);
  auto between = [&](double from, double to) {
    const auto first = std::ranges::lower_bound(notes, from, {}, &Onset::time);
    return std::span(first, std::ranges::lower_bound(notes, to, {}, &Onset::time));
  };

  const std::vector<Bar> bars = BarsOf(rhythm, length);
  ChartSong chart;
  bool isPlayers = true;            // so that the opponent begins
  std::span<const Onset> compared;  // the notes of this turn, or of several that have only a few
  double turnEnd = 0;
  for (std::size_t i = 0; i < bars.size(); ++i) {
    const Bar& bar = bars[i];
    if (bar.from >= turnEnd) {
      std::size_t last = i;
      while (last + 1 < bars.size() && bars[last].to - bar.from < shortestTurn) ++last;
      turnEnd = bars[last].to;
      const auto turn = between(bar.from, turnEnd), rest = between(bar.from, length);
      if (!turn.empty() && (compared.empty() || turn.back().time > compared.back().time))
        compared = rest.first(std::max(turn.size(), std::min(rest.size(), fewest)));
      isPlayers = !isPlayers;
    }
    Note& section = chart.sections.emplace_back();
    section.lengthInSteps = 16;
    section.bpm = bar.bpm;
    section.changeBPM = i > 0 && bar.bpm != bars[i - 1].bpm;
    section.mustHitSection = isPlayers;
    AddNotes(section, between(bar.from, bar.to), compared, 60. / bar.bpm);
  }
  return chart;
}

}  // namespace quorvel
