#include "chart_notes.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "singer.h"

namespace sound {

namespace {

constexpr int lanes = 4;
constexpr double holdFrom = 6;  // steps: shorter notes are tapped

// What fingers can do at a difficulty, whatever the song asks for.
struct Rules {
  double minimumSeconds;  // between two notes of one singer
  double minimumSteps;    // closer notes the game would thin out by chance
  bool onlyEighths;
  double rest;          // seconds that a finger needs from one arrow to the next
  double doublesApart;  // seconds from one double to the next
};

Rules RulesOf(Level level) {
  switch (level) {
    case Level::Easy: return {0.31, 2, true, 0.3, 4};
    case Level::Normal: return {0.16, 2, false, 0.15, 1.5};
    case Level::Hard: return {0, 0, false, 0.15, 0.8};
    case Level::Hell: return {0, 0, false, 0.15, 0.4};
    case Level::Voice: break;
  }
  return {};
}

const Demand& DemandOf(const Score& score, Level level) {
  static const Demand nothing;
  switch (level) {
    case Level::Easy: return score.easy;
    case Level::Normal: return score.normal;
    case Level::Hard:
    case Level::Hell: return score.hard;
    case Level::Voice: break;
  }
  return nothing;
}

// A phrase ends where the singer takes a breath of a beat, or after two bars.
std::size_t PhraseEnd(const std::vector<Note>& notes, std::size_t begin) {
  constexpr double breath = 4, longest = 32;
  std::size_t end = begin + 1;
  while (end < notes.size() && notes[end].step - notes[end - 1].step - notes[end - 1].length < breath &&
         notes[end].step - notes[begin].step < longest)
    ++end;
  return end;
}

// Higher notes lie further right: the fingers follow the tune. Notes that come often take the room of
// several, so that each finger has its share.
void SpreadOverLanes(std::vector<Note>& notes) {
  for (std::size_t begin = 0; begin < notes.size();) {
    std::size_t end = PhraseEnd(notes, begin);
    std::vector<int> keys;
    for (std::size_t i = begin; i < end; ++i) keys.push_back(notes[i].key);
    std::sort(keys.begin(), keys.end());
    for (; begin < end; ++begin) {
      if (notes[begin].lane >= 0) continue;
      auto [first, last] = std::equal_range(keys.begin(), keys.end(), notes[begin].key);
      double middle = double((first - keys.begin()) + (last - keys.begin())) / 2;
      notes[begin].lane = int(middle / double(keys.size()) * lanes);
    }
  }
}

// ---- fewer notes ----

// What a listener remembers of a phrase: how it begins, its accents, its long notes and what falls on the
// beat.
double Weight(const std::vector<Note>& notes, std::size_t i, int stepsPerBar) {
  constexpr double breath = 2;
  const Note& note = notes[i];
  const bool begins = i == 0 || note.step - notes[i - 1].step - notes[i - 1].length >= breath;
  const double place = std::fmod(note.step, stepsPerBar) == 0    ? 3
                       : std::fmod(note.step, stepsPerBeat) == 0 ? 2
                                                                 : std::fmod(note.step, 2) == 0;
  return place + (begins ? 1.5 : 0) + (note.accent ? 2.5 : 0) + std::min(note.length, 8.0) / 4;
}

std::vector<const Note*> ByWeight(const std::vector<Note>& notes, int stepsPerBar) {
  std::vector<std::pair<double, const Note*>> weighed;
  for (std::size_t i = 0; i < notes.size(); ++i)
    weighed.emplace_back(Weight(notes, i, stepsPerBar), &notes[i]);
  std::stable_sort(weighed.begin(), weighed.end(), [](auto& a, auto& b) { return a.first > b.first; });
  std::vector<const Note*> heaviestFirst;
  for (auto& [weight, note] : weighed) heaviestFirst.push_back(note);
  return heaviestFirst;
}

// How many notes have their turn until a bar begins, when each second has room for a little more than the one
// before.
double RoomUntil(const Score& score, int bar, double perSecond) {
  constexpr double atFirst = 0.75;  // of what comes at the end
  const double seconds = score.timeline.Seconds(double(bar) * score.StepsPerBar());
  return perSecond * seconds * (atFirst + (1 - atFirst) * seconds / score.Seconds() / 2);
}

int MostInBar(const Score& score, int bar, double perSecond) {
  return std::max(1, int(RoomUntil(score, bar + 1, perSecond)) - int(RoomUntil(score, bar, perSecond)));
}

bool IsFarFrom(const std::vector<Note>& kept, const Note& note, const Rules& rules,
               const Timeline& timeline) {
  return std::none_of(kept.begin(), kept.end(), [&](const Note& other) {
    return std::abs(note.step - other.step) < rules.minimumSteps ||
           std::abs(timeline.Seconds(note.step) - timeline.Seconds(other.step)) < rules.minimumSeconds;
  });
}

void SortByTime(std::vector<Note>& notes) {
  std::stable_sort(notes.begin(), notes.end(), [](const Note& a, const Note& b) { return a.step < b.step; });
}

// Keeps the weightiest notes that lie far enough apart and find room in their bar.
std::vector<Note> Thin(const std::vector<Note>& notes, const Score& score, Level level) {
  const Rules rules = RulesOf(level);
  const double perSecond = DemandOf(score, level).perSecond;
  std::vector<int> inBar(std::size_t(score.bars));
  std::vector<Note> kept;
  for (const Note* note : ByWeight(notes, score.StepsPerBar())) {
    const int bar = int(note->step) / score.StepsPerBar();
    if (rules.onlyEighths && std::fmod(note->step, 2) != 0) continue;
    if (inBar[std::size_t(bar)] >= MostInBar(score, bar, perSecond)) continue;
    if (!IsFarFrom(kept, *note, rules, score.timeline)) continue;
    kept.push_back(*note);
    ++inBar[std::size_t(bar)];
  }
  SortByTime(kept);
  return kept;
}

// ---- more notes ----

const Track& FindTrack(const Score& score, const std::string& name) {
  return *std::find_if(score.tracks.begin(), score.tracks.end(),
                       [&](const Track& track) { return track.name == name; });
}

// While one finger holds a long note, the others tap along with the band: first one on the far side.
void TapBesideHolds(std::vector<Note>& notes, const Track& instrument) {
  constexpr double longEnough = 8, apart = 2;  // steps
  constexpr std::array farFirst = {3, 0, 2, 1};
  std::vector<Note> taps;
  for (const Note& hold : notes) {
    if (hold.length < longEnough) continue;
    double last = hold.step;
    for (const Note& stroke : instrument.notes) {
      if (stroke.step < last + apart || stroke.step > hold.step + hold.length - apart) continue;
      last = stroke.step;
      taps.push_back(stroke);
      taps.back().key = hold.key;
      taps.back().length = 1;
      taps.back().lane = farFirst[taps.size() % farFirst.size()];
    }
  }
  notes.insert(notes.end(), taps.begin(), taps.end());
  SortByTime(notes);
}

// On the hardest chart an instrument's notes fill the gaps while somebody sings.
void AddInstrument(std::vector<Note>& notes, const Track& instrument) {
  constexpr double apart = 1, reach = 4;
  std::vector<Note> added;
  for (const Note& extra : instrument.notes) {
    auto near = [&](const Note& note, double steps) { return std::abs(note.step - extra.step) < steps; };
    bool taken = std::any_of(notes.begin(), notes.end(), [&](const Note& note) { return near(note, apart); });
    bool alone =
        std::none_of(notes.begin(), notes.end(), [&](const Note& note) { return near(note, reach); });
    bool twice = !added.empty() && added.back().step == extra.step;  // a chord is one note
    if (taken || alone || twice) continue;
    added.push_back(extra);
    added.back().length = 1;
    added.back().lane = -1;
  }
  notes.insert(notes.end(), added.begin(), added.end());
  SortByTime(notes);
}

// ---- fingers ----

// Gives each note the lane that comes nearest to the wanted one and whose finger has had time to return.
class Fingers {
 public:
  explicit Fingers(double rest) : rest_(rest) {}

  // The lane, or -1 when every finger is busy.
  int Take(int wanted, double start, double end) {
    int best = -1;
    for (int lane = 0; lane < lanes; ++lane)
      if (IsFree(lane, start) && (best < 0 || Effort(lane, wanted) < Effort(best, wanted))) best = lane;
    if (best < 0) return best;
    inRow_ = best == last_ ? inRow_ + 1 : 1;
    last_ = best;
    freeFrom_[std::size_t(best)] = end + rest_;
    return best;
  }

  // A second arrow beside the note that was taken last. Its distance changes, so that hands meet every pair.
  int TakeSecond(double start) {
    for (int distance = 1; distance < lanes; ++distance) {
      const int lane = (last_ + 1 + doubles_++ % (lanes - 1)) % lanes;
      if (!IsFree(lane, start)) continue;
      freeFrom_[std::size_t(lane)] = start + rest_;
      return lane;
    }
    return -1;
  }

 private:
  static constexpr int mostInRow = 3;

  bool IsFree(int lane, double start) const { return freeFrom_[std::size_t(lane)] <= start + 1e-6; }
  int Effort(int lane, int wanted) const {
    const int tired = lanes;
    return std::abs(lane - wanted) + (lane == last_ && inRow_ >= mostInRow ? tired : 0);
  }

  std::array<double, lanes> freeFrom_{};
  double rest_;
  int last_ = -1, inRow_ = 0, doubles_ = 0;
};

// Hands that are busy with a run play no doubles.
bool HasRoomForDouble(const std::vector<Note>& notes, std::size_t i, const Timeline& timeline) {
  constexpr double room = 0.16;  // seconds to each side
  const double now = timeline.Seconds(notes[i].step);
  return (i == 0 || now - timeline.Seconds(notes[i - 1].step) > room) &&
         (i + 1 == notes.size() || timeline.Seconds(notes[i + 1].step) - now > room);
}

std::vector<Note> NotesOf(const Track& singer, const Score& score, Level level) {
  std::vector<Note> notes = Thin(singer.notes, score, level);
  const Demand& demand = DemandOf(score, level);
  if (!demand.beside.empty()) TapBesideHolds(notes, FindTrack(score, demand.beside));
  if (level == Level::Hell) AddInstrument(notes, FindTrack(score, score.hellTrack));
  SpreadOverLanes(notes);
  return notes;
}

void AddNotes(std::vector<ChartNote>& chart, const Track& singer, const Score& score, Level level) {
  const std::vector<Note> notes = NotesOf(singer, score, level);
  const Rules rules = RulesOf(level);
  double nextDouble = 0;
  Fingers fingers(rules.rest);
  for (std::size_t i = 0; i < notes.size(); ++i) {
    const Note& note = notes[i];
    const double hold = note.length < holdFrom ? 0 : note.length * SungPart(singer.sound);
    const double start = score.timeline.Seconds(note.step), end = score.timeline.Seconds(note.step + hold);
    const int lane = fingers.Take(note.lane, start, end);
    if (lane < 0) continue;
    chart.push_back({note.step, hold, lane, note.key, singer.side});

    const bool isDouble = DemandOf(score, level).doubles && note.accent && start >= nextDouble &&
                          HasRoomForDouble(notes, i, score.timeline);
    const int second = isDouble ? fingers.TakeSecond(start) : -1;
    if (second < 0) continue;
    chart.push_back({note.step, 0, second, note.key, singer.side});
    nextDouble = start + rules.doublesApart;
  }
}

// Every sung note, with its full length.
void AddVoice(std::vector<ChartNote>& chart, const Track& singer) {
  std::vector<Note> notes = singer.notes;
  SpreadOverLanes(notes);
  for (const Note& note : notes) chart.push_back({note.step, note.length, note.lane, note.key, singer.side});
}

}  // namespace

std::string Suffix(Level level) {
  static const std::array<std::string, 5> suffixes = {"-easy", "", "-hard", "-hell", "-voice"};
  return suffixes[std::size_t(level)];
}

std::vector<ChartNote> ChartNotes(const Score& score, Level level) {
  std::vector<ChartNote> notes;
  for (const Track& track : score.tracks) {
    if (track.side == Side::None) continue;
    if (level == Level::Voice)
      AddVoice(notes, track);
    else
      AddNotes(notes, track, score, level);
  }
  std::stable_sort(notes.begin(), notes.end(),
                   [](const ChartNote& a, const ChartNote& b) { return a.step < b.step; });
  return notes;
}

}  // namespace sound
