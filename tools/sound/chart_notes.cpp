#include "chart_notes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <utility>

#include "voice.h"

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

// A phrase ends where the singer takes a breath of a beat, or after two bars. Here are the steps at which
// phrases begin.
std::vector<double> PhrasesOf(const std::vector<Note>& tune, int stepsPerBar) {
  constexpr double breath = 4, longest = 2;  // steps, bars
  std::vector<double> starts;
  double end = 0;
  for (std::size_t i = 0; i < tune.size(); ++i) {
    const bool breathes = i && tune[i].step - tune[i - 1].step - tune[i - 1].length >= breath;
    if (i && !breathes && tune[i].step < end) continue;
    starts.push_back(tune[i].step);
    end = (std::round(tune[i].step / stepsPerBar) + longest) * stepsPerBar;
  }
  return starts;
}

// The notes of each phrase.
std::vector<std::vector<Note*>> Split(std::vector<Note>& notes, const std::vector<double>& phrases) {
  std::vector<std::vector<Note*>> split(phrases.size() + 1);
  for (Note& note : notes) {
    auto after = std::upper_bound(phrases.begin(), phrases.end(), note.step);
    split[std::size_t(after - phrases.begin())].push_back(&note);
  }
  std::erase_if(split, [](auto& phrase) { return phrase.empty(); });
  return split;
}

// When a singer's notes keep a finger busy, in seconds.
struct Touch {
  const Timeline& timeline;
  double rest;      // until the finger can press again
  double sungPart;  // of a held note

  double Hold(const Note& note) const {
    return note.length < holdFrom ? 0 : note.length * sungPart;
  }  // steps
  double Start(const Note& note) const { return timeline.Seconds(note.step); }
  double FreeFrom(const Note& note) const { return timeline.Seconds(note.step + Hold(note)) + rest; }
};

// A note on its way to a lane.
struct Placed {
  Note* note;
  double place;  // within its phrase, from the lowest (0) to the highest (4)
  bool begins;   // a phrase
};

// Notes that come often take the room of several, so that each finger has its share.
void Place(const std::vector<Note*>& phrase, std::vector<Placed>& tune) {
  std::vector<int> keys;
  for (const Note* note : phrase) keys.push_back(note->key);
  std::sort(keys.begin(), keys.end());
  for (Note* note : phrase) {
    auto [first, last] = std::equal_range(keys.begin(), keys.end(), note->key);
    const double middle = double((first - keys.begin()) + (last - keys.begin())) / 2;
    tune.push_back({note, middle / double(keys.size()) * lanes, note == phrase.front()});
  }
}

// What speaks against going from one lane to the next: up goes right, down goes left, and the same note
// stays.
double Against(const Placed& from, int lane, const Placed& to, int next, const Touch& touch) {
  constexpr double quick = 0.25;  // seconds: no finger likes to repeat that
  constexpr double hurry = 2, impossible = 20;
  const Note &before = *from.note, &note = *to.note;
  if (next == lane && touch.Start(note) < touch.FreeFrom(before)) return impossible;
  const int tune = (note.key > before.key) - (note.key < before.key), hand = (next > lane) - (next < lane);
  const bool hurries = next == lane && tune != 0 && touch.Start(note) - touch.Start(before) < quick;
  const double wrongWay = to.begins ? 1 : 2;  // after a breath nobody notices much
  return wrongWay * std::abs(tune - hand) + (hurries ? hurry : 0);
}

// Finds the way over the lanes that has the least against it, through those that are given.
void FollowTune(const std::vector<Placed>& tune, const Touch& touch) {
  struct Way {
    double effort = 0;
    int from = 0;
  };
  constexpr double middle = 0.51;  // of a lane; between two it is the left one
  constexpr double never = 1000;
  std::vector<std::array<Way, lanes>> ways(tune.size());
  for (std::size_t i = 0; i < tune.size(); ++i)
    for (int lane = 0; lane < lanes; ++lane) {
      Way& best = ways[i][std::size_t(lane)];
      for (int from = 0; i && from < lanes; ++from) {
        const double effort =
            ways[i - 1][std::size_t(from)].effort + Against(tune[i - 1], from, tune[i], lane, touch);
        if (from == 0 || effort < best.effort) best = {effort, from};
      }
      const int given = tune[i].note->lane;
      best.effort += given < 0 ? std::abs(lane + middle - tune[i].place) : given == lane ? 0 : never;
    }

  auto least = [](const Way& a, const Way& b) { return a.effort < b.effort; };
  int lane = int(std::min_element(ways.back().begin(), ways.back().end(), least) - ways.back().begin());
  for (std::size_t i = tune.size(); i-- > 0; lane = ways[i][std::size_t(lane)].from)
    tune[i].note->lane = lane;
}

void SpreadOverLanes(std::vector<Note>& notes, const std::vector<double>& phrases, const Touch& touch) {
  std::vector<Placed> tune;
  for (const std::vector<Note*>& phrase : Split(notes, phrases)) Place(phrase, tune);
  if (!tune.empty()) FollowTune(tune, touch);
}

// ---- what returns ----

// The notes of each bar, by its number.
std::map<int, std::vector<Note>> Bars(const std::vector<Note>& notes, int steps) {
  std::map<int, std::vector<Note>> bars;
  for (const Note& note : notes) bars[int(note.step) / steps].push_back(note);
  return bars;
}

// A bar that is sung as before is played as before: with the arrows that it had the first time.
std::vector<Note> SameAgain(const std::vector<Note>& notes, const std::vector<Note>& sung, int steps) {
  std::map<int, std::vector<Note>> played = Bars(notes, steps);
  std::map<std::vector<std::array<int, 4>>, int> first;
  std::vector<Note> all;
  for (auto& [bar, tune] : Bars(sung, steps)) {
    std::vector<std::array<int, 4>> written;
    for (const Note& note : tune)
      written.push_back({int(note.step) % steps, note.WrittenKey(), int(note.length), note.lane});
    const int from = first.emplace(written, bar).first->second;
    for (Note note : played[from]) {
      note.step += double(bar - from) * steps;
      all.push_back(note);
    }
  }
  return all;
}

// ---- fewer notes ----

// What a listener remembers of a phrase: how it begins, its accents, its long notes and what falls on the
// beat.
double Weight(const std::vector<Note*>& phrase, std::size_t i, int stepsPerBar) {
  constexpr double breath = 2;
  const Note& note = *phrase[i];
  const bool begins = i == 0 || note.step - phrase[i - 1]->step - phrase[i - 1]->length >= breath;
  const double place = std::fmod(note.step, stepsPerBar) == 0    ? 3
                       : std::fmod(note.step, stepsPerBeat) == 0 ? 2
                                                                 : std::fmod(note.step, 2) == 0;
  return place + (begins ? 1.5 : 0) + (note.accent ? 2.5 : 0) + std::min(note.length, 8.0) / 4;
}

std::vector<const Note*> ByWeight(const std::vector<Note*>& phrase, int stepsPerBar) {
  std::vector<std::pair<double, const Note*>> weighed;
  for (std::size_t i = 0; i < phrase.size(); ++i)
    weighed.emplace_back(Weight(phrase, i, stepsPerBar), phrase[i]);
  std::stable_sort(weighed.begin(), weighed.end(), [](auto& a, auto& b) { return a.first > b.first; });
  std::vector<const Note*> heaviestFirst;
  for (auto& [weight, note] : weighed) heaviestFirst.push_back(note);
  return heaviestFirst;
}

// How many notes a phrase has room for: a little more as the song goes on, and as many whenever it returns.
int RoomFor(const Note& first, const Note& last, const Score& score, double perSecond) {
  constexpr double atFirst = 0.75;  // of what comes at the end
  constexpr double breath = 4;      // steps
  const double begin = score.timeline.Seconds(first.step);
  const double seconds = score.timeline.Seconds(last.step + last.length + breath) - begin;
  const double share = atFirst + (1 - atFirst) * begin / score.Seconds();
  return std::max(1, int(std::lround(perSecond * share * seconds)));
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

// Keeps the weightiest notes of each phrase that lie far enough apart.
std::vector<Note> Thin(std::vector<Note> notes, const std::vector<double>& phrases, const Score& score,
                       Level level) {
  const Rules rules = RulesOf(level);
  const double perSecond = level == Level::Hell ? Demand().perSecond : DemandOf(score, level).perSecond;
  std::vector<Note> kept;
  for (const std::vector<Note*>& phrase : Split(notes, phrases)) {
    int room = RoomFor(*phrase.front(), *phrase.back(), score, perSecond);
    for (const Note* note : ByWeight(phrase, score.StepsPerBar())) {
      if (room == 0) break;
      if (rules.onlyEighths && std::fmod(note->step, 2) != 0) continue;
      if (!IsFarFrom(kept, *note, rules, score.timeline)) continue;
      kept.push_back(*note);
      --room;
    }
  }
  SortByTime(kept);
  return kept;
}

// ---- more notes ----

const Track& FindTrack(const Score& score, const std::string& name) {
  return *std::find_if(score.tracks.begin(), score.tracks.end(),
                       [&](const Track& track) { return track.name == name; });
}

// While one finger holds a long note, the others tap along with the band: first one on the far side. They
// learn it by and by, from no tap in the first quarter of the song to three in the last.
void TapBesideHolds(std::vector<Note>& notes, const Track& instrument, double steps) {
  constexpr double longEnough = 6, apart = 2;  // steps
  constexpr std::array farFirst = {3, 0, 2, 1};
  std::vector<Note> taps;
  for (const Note& hold : notes) {
    if (hold.length < longEnough) continue;
    double last = hold.step;
    int room = int(4 * hold.step / steps);
    for (const Note& stroke : instrument.notes) {
      if (room == 0 || stroke.step < last + apart || stroke.step > hold.step + hold.length - apart) continue;
      last = stroke.step;
      --room;
      taps.push_back(stroke);
      taps.back().key = hold.key;
      taps.back().length = 1;
      taps.back().lane = farFirst[taps.size() % farFirst.size()];
    }
  }
  notes.insert(notes.end(), taps.begin(), taps.end());
  SortByTime(notes);
}

// The same tone in the octave that lies nearest to the tune there. Whole instruments would lie on one side of
// it, and one hand would play them alone.
int NearTune(const std::vector<Note>& tune, const Note& tone) {
  const Note& sung =
      *std::ranges::min_element(tune, {}, [&](const Note& note) { return std::abs(note.step - tone.step); });
  constexpr double octave = 12;
  return tone.key + int(octave * std::round((sung.key - tone.key) / octave));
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
    added.back().key = NearTune(notes, extra);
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

  // What returns finds the hands as it did before.
  void BeginBar() { last_ = -1; }

  // The lane, or -1 when every finger is busy.
  int Take(int wanted, double start, double freeFrom) {
    int best = -1;
    for (int lane = 0; lane < lanes; ++lane)
      if (IsFree(lane, start) && (best < 0 || Effort(lane, wanted) < Effort(best, wanted))) best = lane;
    if (best < 0) return best;
    inRow_ = best == last_ ? inRow_ + 1 : 1;
    last_ = best;
    freeFrom_[std::size_t(best)] = freeFrom;
    return best;
  }

  // A second arrow beside the note that was taken last. Its distance changes with the place in the bar, so
  // that hands meet every pair and what returns has its own again.
  int TakeSecond(double start, int place) {
    for (int further = 0; further < lanes - 1; ++further) {
      const int lane = (last_ + 1 + (place + further) % (lanes - 1)) % lanes;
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
  int last_ = -1, inRow_ = 0;
};

// Hands that are busy with a run play no doubles.
bool HasRoomForDouble(const std::vector<Note>& notes, std::size_t i, const Timeline& timeline) {
  constexpr double room = 0.16;  // seconds to each side
  const double now = timeline.Seconds(notes[i].step);
  return (i == 0 || now - timeline.Seconds(notes[i - 1].step) > room) &&
         (i + 1 == notes.size() || timeline.Seconds(notes[i + 1].step) - now > room);
}

std::vector<Note> NotesOf(const Track& singer, const Score& score, Level level, const Touch& touch) {
  const std::vector<double> phrases = PhrasesOf(singer.notes, score.StepsPerBar());
  std::vector<Note> notes = Thin(singer.notes, phrases, score, level);
  SpreadOverLanes(notes, phrases, touch);
  notes = SameAgain(notes, singer.notes, score.StepsPerBar());
  const Demand& demand = DemandOf(score, level);
  if (!demand.beside.empty()) TapBesideHolds(notes, FindTrack(score, demand.beside), score.Steps());
  if (level == Level::Hell) {
    AddInstrument(notes, FindTrack(score, score.hellTrack));
    SpreadOverLanes(notes, phrases, touch);
  }
  return notes;
}

// A number that differs from beat to beat and note to note of a bar.
int PlaceOf(const Note& note, const Score& score) {
  return int(note.step) % score.StepsPerBar() / stepsPerBeat + note.WrittenKey();
}

void AddNotes(std::vector<ChartNote>& chart, const Track& singer, const Score& score, Level level) {
  const Touch touch{score.timeline, RulesOf(level).rest, VoiceOf(singer.sound).sung};
  const std::vector<Note> notes = NotesOf(singer, score, level, touch);
  double nextDouble = 0;
  int bar = -1;
  Fingers fingers(touch.rest);
  for (std::size_t i = 0; i < notes.size(); ++i) {
    const Note& note = notes[i];
    if (const int now = int(note.step) / score.StepsPerBar(); now != std::exchange(bar, now)) {
      fingers.BeginBar();
      nextDouble = 0;
    }
    const double start = touch.Start(note);
    const int lane = fingers.Take(note.lane, start, touch.FreeFrom(note));
    if (lane < 0) continue;
    chart.push_back({note.step, touch.Hold(note), lane, note.key, singer.side});

    const bool isDouble = DemandOf(score, level).doubles && note.accent && start >= nextDouble &&
                          HasRoomForDouble(notes, i, score.timeline);
    const int second = isDouble ? fingers.TakeSecond(start, PlaceOf(note, score)) : -1;
    if (second < 0) continue;
    chart.push_back({note.step, 0, second, note.key, singer.side});
    nextDouble = start + RulesOf(level).doublesApart;
  }
}

// Every sung note, with its full length.
void AddVoice(std::vector<ChartNote>& chart, const Track& singer, const Score& score) {
  std::vector<Note> notes = singer.notes;
  SpreadOverLanes(notes, PhrasesOf(notes, score.StepsPerBar()), {score.timeline, 0, 1});
  for (const Note& note : notes) chart.push_back({note.step, note.length, note.lane, note.key, singer.side});
}

}  // namespace

std::string Suffix(Level level) {
  static const std::array<std::string, 5> suffixes = {"-easy", "", "-hard", "-hell", "-voice"};
  return suffixes[std::size_t(level)];
}

std::vector<std::string> TappedTracks(const Score& score, Level level) {
  std::vector<std::string> tracks = {DemandOf(score, level).beside,
                                     level == Level::Hell ? score.hellTrack : ""};
  std::erase(tracks, "");
  return tracks;
}

std::vector<ChartNote> ChartNotes(const Score& score, Level level) {
  std::vector<ChartNote> notes;
  for (const Track& track : score.tracks) {
    if (track.side == Side::None) continue;
    if (level == Level::Voice)
      AddVoice(notes, track, score);
    else
      AddNotes(notes, track, score, level);
  }
  std::stable_sort(notes.begin(), notes.end(),
                   [](const ChartNote& a, const ChartNote& b) { return a.step < b.step; });
  return notes;
}

}  // namespace sound
