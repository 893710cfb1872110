#include "song_figures.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <set>
#include <span>

#include "preview.h"

namespace sound {

namespace {

constexpr int lanesOfHand = 2;
constexpr double together = 0.01;  // seconds: notes this close are one press of two fingers

bool IsChordTone(const Score& score, const Note& note) {
  auto& chord = score.chords[std::size_t(note.step) / stepsPerBeat];
  return chord && std::any_of(chord->tones.begin(), chord->tones.end(),
                              [&](int tone) { return (chord->root + tone - note.key) % 12 == 0; });
}

double EndOf(const Score& score, const Note& note) { return score.timeline.Seconds(note.step + note.length); }

struct Intervals {
  int all = 0, steps = 0, leaps = 0;

  void Count(const std::vector<Note>& notes) {
    constexpr double breath = 4;  // steps: across a rest there is no interval
    for (std::size_t i = 1; i < notes.size(); ++i) {
      if (notes[i].step - notes[i - 1].step - notes[i - 1].length >= breath) continue;
      const int size = std::abs(notes[i].key - notes[i - 1].key);
      ++all;
      steps += size == 1 || size == 2;
      leaps += size > 2;
    }
  }
};

void MeasurePlayer(const Score& score, const std::vector<Note>& notes, TuneFigures& figures) {
  auto [lowest, highest] =
      std::minmax_element(notes.begin(), notes.end(), [](auto& a, auto& b) { return a.key < b.key; });
  if (notes.empty()) return;
  std::set<int> bars;
  for (const Note& note : notes) bars.insert(int(note.step) / score.StepsPerBar());
  figures.playersBars = double(bars.size()) / score.bars;
  figures.lowest = lowest->key;
  figures.highest = highest->key;
  for (std::size_t i = 1; i < notes.size(); ++i)
    figures.longestWait =
        std::max(figures.longestWait, score.timeline.Seconds(notes[i].step) - EndOf(score, notes[i - 1]));
}

// ---- what returns ----

// What is the same wherever it stands in the song.
using Bar = std::vector<std::array<int, 3>>;

std::map<int, Bar> BarsOf(const Score& score, const Track& track) {
  std::map<int, Bar> bars;
  for (const Note& note : track.notes)
    bars[int(note.step) / score.StepsPerBar()].push_back(
        {int(note.step) % score.StepsPerBar(), note.WrittenKey(), int(note.length)});
  return bars;
}

// Calls for each bar that is written as one before, with the numbers of the first one and of this one.
template <class Found>
void ForReturning(const Score& score, const Track& track, Found&& found) {
  constexpr std::size_t fewest = 3;  // notes: less is no hook
  std::map<Bar, int> first;
  for (auto& [bar, notes] : BarsOf(score, track))
    if (notes.size() >= fewest)
      if (auto [before, isNew] = first.emplace(notes, bar); !isNew) found(before->second, bar);
}

void MeasureWords(const Score& score, const Track& singer, TuneFigures& figures) {
  std::map<int, std::vector<std::string>> words;
  for (const Note& note : singer.notes) words[int(note.step) / score.StepsPerBar()].push_back(note.syllable);
  ForReturning(score, singer, [&](int before, int now) {
    ++figures.returning;
    figures.sameWords += words[before] == words[now];
  });
}

// ---- the hook ----

// What one hums after the song: its chorus begins like that.
constexpr std::size_t hookLength = 5;

std::span<const Note> HookOf(const Score& score) {
  std::span<const Note> hook;
  for (const Track& track : score.tracks) {
    if (track.side == Side::None) continue;
    auto first = std::ranges::lower_bound(track.notes, score.chorus, {}, &Note::step);
    if (track.notes.end() - first < std::ptrdiff_t(hookLength)) continue;
    const double before = hook.empty() ? score.chorusEnd : hook.front().step;
    if (first->step < before || (first->step == before && track.side == Side::Player))
      hook = {first, hookLength};
  }
  return hook;
}

// On another step of the scale a tune keeps its rhythm and shape, and an interval may change by a semitone.
bool SoundsLike(std::span<const Note> notes, std::span<const Note> hook) {
  for (std::size_t i = 1; i < hook.size(); ++i) {
    const int interval = notes[i].key - notes[i - 1].key, wanted = hook[i].key - hook[i - 1].key;
    const bool sameWay = (interval > 0) - (interval < 0) == (wanted > 0) - (wanted < 0);
    if (notes[i].step - notes[i - 1].step != hook[i].step - hook[i - 1].step) return false;
    if (!sameWay || std::abs(interval - wanted) > 1) return false;
  }
  return true;
}

int CountHooks(const Score& score) {
  const std::span<const Note> hook = HookOf(score);
  int count = 0;
  for (const Track& track : score.tracks)
    for (std::size_t i = 0; !hook.empty() && i + hook.size() <= track.notes.size(); ++i)
      count += SoundsLike(std::span(track.notes).subspan(i, hook.size()), hook);
  return count;
}

// ---- rhythm and shape ----

bool IsPushed(const Note& note) {
  const double inBeat = std::fmod(note.step, stepsPerBeat);
  return inBeat > 0 && inBeat + note.length > stepsPerBeat;
}

// Notes in the middle of a run.
int CountRunning(const std::vector<Note>& notes) {
  int count = 0;
  auto isStep = [](const Note& from, const Note& to) {
    const int size = std::abs(to.key - from.key);
    return from.step + from.length == to.step && from.length == to.length && size >= 1 && size <= 2;
  };
  for (std::size_t i = 1; i + 1 < notes.size(); ++i)
    count += isStep(notes[i - 1], notes[i]) && isStep(notes[i], notes[i + 1]);
  return count;
}

// By how long each note is heard.
double MeanKey(const std::vector<Note>& notes, double from, double to) {
  double sum = 0, length = 0;
  for (const Note& note : notes)
    if (note.step >= from && note.step < to) sum += note.key * note.length, length += note.length;
  return length > 0 ? sum / length : 0;
}

int HighestKey(const std::vector<Note>& notes, double from, double to) {
  int highest = 0;
  for (const Note& note : notes)
    if (note.step >= from && note.step < to) highest = std::max(highest, note.key);
  return highest;
}

int Rise(const Score& score, const std::vector<Note>& notes) {
  return HighestKey(notes, score.lastChorus, score.lastChorusEnd) -
         HighestKey(notes, score.chorus, score.chorusEnd);
}

double Lift(const Score& score, const std::vector<Note>& notes) {
  const double before = MeanKey(notes, 0, score.chorus);
  return before > 0 ? MeanKey(notes, score.chorus, score.chorusEnd) - before : 0;
}

double PartOfPreview(const Score& score) {
  const Timeline& time = score.timeline;
  return std::min(1.0, (time.Seconds(score.chorusEnd) - time.Seconds(score.chorus)) / previewLength);
}

// At which steps of a bar each drum strikes.
using Drumming = std::map<std::string, std::vector<int>>;

std::vector<Drumming> DrummingOf(const Score& score) {
  std::vector<Drumming> bars(std::size_t(score.bars));
  for (const Track& track : score.tracks)
    for (const Note& note : track.notes)
      if (track.source == Source::Drum)
        bars[std::size_t(note.step) / std::size_t(score.StepsPerBar())][track.name].push_back(
            int(note.step) % score.StepsPerBar());
  return bars;
}

int SameDrums(const std::vector<Drumming>& bars) {
  int longest = 0, inRow = 0;
  for (std::size_t bar = 0; bar < bars.size(); ++bar) {
    inRow = bar && bars[bar] == bars[bar - 1] ? inRow + 1 : 1;
    if (!bars[bar].empty()) longest = std::max(longest, inRow);
  }
  return longest;
}

// The last chorus is laid beside the first one, bar by bar.
double NewDrums(const Score& score, const std::vector<Drumming>& bars) {
  auto barAt = [&](double step) { return std::size_t(step) / std::size_t(score.StepsPerBar()); };
  const std::size_t begin = barAt(score.lastChorus), end = barAt(score.lastChorusEnd);
  const std::size_t before = begin - barAt(score.chorus);
  int count = 0;
  for (std::size_t bar = begin; bar < end; ++bar) count += bars[bar] != bars[bar - before];
  return double(count) / double(std::max<std::size_t>(end - begin, 1));
}

// ---- what hands do ----

struct Press {
  double start = 0, end = 0;  // seconds
  double step = 0;
  int lane = 0, key = 60;
  bool IsHeld() const { return end > start; }
};

void MeasureReturning(const Score& score, const std::vector<Press>& presses, ChartFigures& figures) {
  std::map<int, std::set<std::pair<int, int>>> arrows;
  for (const Press& press : presses) {
    const bool isBeside = std::any_of(presses.begin(), presses.end(), [&](const Press& hold) {
      return press.start > hold.start + together && press.start < hold.end;
    });
    if (!isBeside)
      arrows[int(press.step) / score.StepsPerBar()].emplace(int(press.step) % score.StepsPerBar(),
                                                            press.lane);
  }
  for (const Track& track : score.tracks)
    if (track.side == Side::Player)
      ForReturning(score, track, [&](int before, int now) {
        ++figures.returning;
        figures.sameArrows += arrows[before] == arrows[now];
      });
  figures.sameArrows /= std::max(figures.returning, 1);
}

std::vector<Press> PlayersPresses(const Score& score, Level level) {
  std::vector<Press> presses;
  for (const ChartNote& note : ChartNotes(score, level))
    if (note.side == Side::Player)
      presses.push_back({score.timeline.Seconds(note.step),
                         score.timeline.Seconds(note.step + note.holdSteps), note.step, note.lane, note.key});
  return presses;
}

// The most notes a second within four seconds that begin in this part of the song.
double Densest(const std::vector<Press>& presses, double from, double to) {
  constexpr double window = 4;
  double most = 0;
  for (const Press& first : presses) {
    if (first.start < from || first.start >= to) continue;
    auto inside = [&](const Press& press) {
      return press.start >= first.start && press.start < first.start + window;
    };
    most = std::max(most, double(std::count_if(presses.begin(), presses.end(), inside)) / window);
  }
  return most;
}

// Rests of more than two seconds belong to somebody else.
double MeanWhileSinging(const std::vector<Press>& presses) {
  constexpr double othersTurn = 2, lastNote = 0.5;
  double seconds = lastNote;
  for (std::size_t i = 1; i < presses.size(); ++i) {
    double rest = presses[i].start - presses[i - 1].start;
    seconds += rest < othersTurn ? rest : lastNote;
  }
  return double(presses.size()) / seconds;
}

double ShortestInOneLane(const std::vector<Press>& presses) {
  double shortest = std::numeric_limits<double>::infinity();
  for (std::size_t i = 0; i < presses.size(); ++i)
    for (std::size_t j = i + 1; j < presses.size(); ++j)
      if (presses[j].lane == presses[i].lane) {
        shortest = std::min(shortest, presses[j].start - presses[i].end);
        break;
      }
  return shortest;
}

// Up goes right, down goes left, the same note stays. Second arrows and taps beside a held note have no tune.
double FollowingTune(const std::vector<Press>& presses) {
  constexpr double onePhrase = 12;  // steps
  int all = 0, same = 0;
  const Press* before = nullptr;
  for (const Press& press : presses) {
    if (before && press.start < std::max(before->end, before->start + together)) continue;
    if (before && press.step - before->step <= onePhrase) {
      auto direction = [](int from, int to) { return (to > from) - (to < from); };
      ++all;
      same += direction(before->key, press.key) == direction(before->lane, press.lane);
    }
    before = &press;
  }
  return double(same) / std::max(all, 1);
}

void CountPatterns(const std::vector<Press>& presses, ChartFigures& figures) {
  std::set<std::pair<int, int>> pairs;
  for (std::size_t i = 0; i < presses.size(); ++i) {
    const Press& press = presses[i];
    figures.holds += press.IsHeld();
    if (i && press.start - presses[i - 1].start < together) {
      ++figures.doubles;
      pairs.insert(std::minmax(press.lane, presses[i - 1].lane));
    }
    figures.besideHolds += std::any_of(presses.begin(), presses.end(), [&](const Press& other) {
      return other.IsHeld() && press.start > other.start + together && press.start < other.end;
    });
  }
  figures.pairs = int(pairs.size());
}

}  // namespace

TuneFigures MeasureTune(const Score& score) {
  TuneFigures figures;
  Intervals intervals;
  int chordTones = 0;
  double lastEnd = 0;
  for (const Track& track : score.tracks) {
    if (track.side == Side::None) continue;
    figures.notes += int(track.notes.size());
    chordTones += int(std::count_if(track.notes.begin(), track.notes.end(),
                                    [&](const Note& note) { return IsChordTone(score, note); }));
    intervals.Count(track.notes);
    if (!track.notes.empty()) lastEnd = std::max(lastEnd, EndOf(score, track.notes.back()));
    MeasureWords(score, track, figures);
    figures.pushed += double(std::ranges::count_if(track.notes, IsPushed));
    figures.running += CountRunning(track.notes);
    if (track.side != Side::Player) continue;
    MeasurePlayer(score, track.notes, figures);
    figures.lift = Lift(score, track.notes);
    figures.rise = Rise(score, track.notes);
  }
  figures.sameWords /= std::max(figures.returning, 1);
  figures.pushed /= figures.notes;
  figures.running /= figures.notes;
  figures.hooks = CountHooks(score);
  figures.previewed = PartOfPreview(score);
  const std::vector<Drumming> drumming = DrummingOf(score);
  figures.sameDrums = SameDrums(drumming);
  figures.newDrums = NewDrums(score, drumming);
  figures.steps = double(intervals.steps) / intervals.all;
  figures.leaps = double(intervals.leaps) / intervals.all;
  figures.chordTones = double(chordTones) / figures.notes;
  figures.endsBefore = score.Seconds() - lastEnd;
  return figures;
}

ChartFigures MeasureChart(const Score& score, Level level) {
  ChartFigures figures;
  std::vector<Press> presses = PlayersPresses(score, level);
  if (presses.empty()) return figures;
  figures.notes = int(presses.size());
  figures.firstPress = presses.front().start;
  for (int part = 0; part < ChartFigures::parts; ++part)
    figures.perSecond[std::size_t(part)] = Densest(presses, score.Seconds() * part / ChartFigures::parts,
                                                   score.Seconds() * (part + 1) / ChartFigures::parts);
  figures.mean = MeanWhileSinging(presses);
  figures.offBeat =
      double(std::count_if(presses.begin(), presses.end(),
                           [](const Press& press) { return std::fmod(press.step, stepsPerBeat) != 0; })) /
      figures.notes;
  figures.follows = FollowingTune(presses);
  const auto left =
      std::ranges::count_if(presses, [](const Press& press) { return press.lane < lanesOfHand; });
  figures.busierHand = double(std::max<std::ptrdiff_t>(left, figures.notes - left)) / figures.notes;
  figures.sameLane = ShortestInOneLane(presses);
  CountPatterns(presses, figures);
  MeasureReturning(score, presses, figures);
  return figures;
}

TapFigures MeasureTaps(const Score& score, Level level, const std::map<std::string, Strokes>& heard) {
  constexpr double faint = -6;  // dB, beside all others
  std::set<double> sung;
  for (const Track& track : score.tracks)
    if (track.side == Side::Player)
      for (const Note& note : track.notes) sung.insert(note.step);

  TapFigures figures;
  for (const ChartNote& note : ChartNotes(score, level)) {
    if (note.side != Side::Player || sung.contains(note.step)) continue;
    double loudest = std::numeric_limits<double>::lowest();
    for (const std::string& track : TappedTracks(score, level))
      if (auto stroke = heard.at(track).find(int(note.step)); stroke != heard.at(track).end())
        loudest = std::max(loudest, stroke->second);
    ++figures.taps;
    figures.faint += loudest < faint;
  }
  return figures;
}

}  // namespace sound
