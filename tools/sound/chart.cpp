#include "chart.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace sound {

namespace {

using Json = nlohmann::ordered_json;

constexpr int lanes = 4;
constexpr double holdFrom = 6,
                 letGoEarlier = 2;  // steps: shorter notes are tapped, and a hold ends before the next

struct Rules {
  double minimumSeconds;  // between two notes of one singer
  double minimumSteps;    // closer notes the game would thin out by chance
  bool onlyEighths;
  bool doubles;  // accents take a second lane
};

Rules RulesOf(Level level) {
  switch (level) {
    case Level::Easy: return {0.4, 2, true, false};
    case Level::Normal: return {0.16, 2, false, false};
    case Level::Hard: return {0, 0, false, true};
    case Level::Hell: return {0, 0, false, true};
    case Level::Voice: return {0, 0, false, false};
  }
  return {};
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

// What a listener remembers of a phrase: its accents, its long notes and what falls on the beat.
double Weight(const Note& note) {
  double place = std::fmod(note.step, 16) == 0  ? 3
                 : std::fmod(note.step, 4) == 0 ? 2
                                                : std::fmod(note.step, 2) == 0;
  return place + (note.accent ? 2.5 : 0) + std::min(note.length, 8.0) / 4;
}

// Keeps the weightiest notes that lie far enough apart.
std::vector<Note> Thin(const std::vector<Note>& notes, const Rules& rules, const Timeline& timeline) {
  std::vector<const Note*> byWeight, kept;
  for (const Note& note : notes)
    if (!rules.onlyEighths || std::fmod(note.step, 2) == 0) byWeight.push_back(&note);
  std::stable_sort(byWeight.begin(), byWeight.end(),
                   [](const Note* a, const Note* b) { return Weight(*a) > Weight(*b); });
  for (const Note* note : byWeight) {
    bool fits = std::none_of(kept.begin(), kept.end(), [&](const Note* other) {
      double steps = std::abs(note->step - other->step);
      double seconds = std::abs(timeline.Seconds(note->step) - timeline.Seconds(other->step));
      return steps < rules.minimumSteps || seconds < rules.minimumSeconds;
    });
    if (fits) kept.push_back(note);
  }
  std::sort(kept.begin(), kept.end(), [](const Note* a, const Note* b) { return a->step < b->step; });
  std::vector<Note> thinned;
  for (const Note* note : kept) thinned.push_back(*note);
  return thinned;
}

// No finger plays more than three notes in a row, and none at all at the speed of a roll.
void RelieveFingers(std::vector<Note>& notes, const Timeline& timeline) {
  constexpr int mostInRow = 3;
  constexpr double roll = 0.14;  // seconds
  int inRow = 1;
  for (std::size_t i = 1; i < notes.size(); ++i) {
    Note &note = notes[i], &before = notes[i - 1];
    bool sameLane = note.lane == before.lane;
    bool fast = timeline.Seconds(note.step) - timeline.Seconds(before.step) < roll;
    inRow = sameLane ? inRow + 1 : 1;
    if (inRow <= mostInRow && !(sameLane && fast)) continue;
    note.lane += note.lane < lanes - 1 ? 1 : -1;
    inRow = 1;
  }
}

// On the hardest chart an instrument's notes fill the gaps while somebody sings.
void AddInstrument(std::vector<Note>& notes, const Track& instrument) {
  constexpr double apart = 1, reach = 4;
  std::vector<Note> added;
  for (const Note& extra : instrument.notes) {
    auto near = [&](const Note& note, double steps) { return std::abs(note.step - extra.step) < steps; };
    bool taken = std::any_of(notes.begin(), notes.end(), [&](const Note& note) {
      bool held = note.length >= holdFrom && extra.step > note.step && extra.step < note.step + note.length;
      return held || near(note, apart);
    });
    bool alone =
        std::none_of(notes.begin(), notes.end(), [&](const Note& note) { return near(note, reach); });
    bool twice = !added.empty() && added.back().step == extra.step;  // a chord is one note
    if (taken || alone || twice) continue;
    added.push_back(extra);
    added.back().length = 1;
    added.back().lane = -1;
  }
  notes.insert(notes.end(), added.begin(), added.end());
  std::stable_sort(notes.begin(), notes.end(), [](const Note& a, const Note& b) { return a.step < b.step; });
}

std::vector<Note> NotesOf(const Track& singer, const Score& score, Level level) {
  Rules rules = RulesOf(level);
  std::vector<Note> notes = singer.notes;
  if (level == Level::Hell)
    for (const Track& track : score.tracks)
      if (track.name == score.hellTrack) AddInstrument(notes, track);
  SpreadOverLanes(notes);
  notes = Thin(notes, rules, score.timeline);
  RelieveFingers(notes, score.timeline);
  return notes;
}

// One bar, or less where the tempo changes within it.
struct ChartSection {
  int start = 0, beats = 0;
  Side side = Side::None;
  Json notes = Json::array();
};

std::vector<ChartSection> MakeSections(const Score& score) {
  std::vector<int> starts;
  for (int bar = 0; bar < score.bars; ++bar) starts.push_back(bar * score.StepsPerBar());
  for (const TempoChange& change : score.timeline.Changes()) starts.push_back(int(change.step));
  std::sort(starts.begin(), starts.end());
  starts.erase(std::unique(starts.begin(), starts.end()), starts.end());

  std::vector<ChartSection> sections;
  for (std::size_t i = 0; i < starts.size(); ++i) {
    int end = i + 1 < starts.size() ? starts[i + 1] : int(score.Steps());
    sections.push_back({starts[i], (end - starts[i]) / stepsPerBeat});
  }
  return sections;
}

std::size_t SectionAt(const std::vector<ChartSection>& sections, double step) {
  std::size_t at = 0;
  while (at + 1 < sections.size() && sections[at + 1].start <= step) ++at;
  return at;
}

// A section belongs to one side; where both sing it is the player's, and an empty one follows the one before.
void ChooseSides(std::vector<ChartSection>& sections, const std::vector<ChartNote>& notes) {
  for (const ChartNote& note : notes) {
    Side& side = sections[SectionAt(sections, note.step)].side;
    if (side != Side::Player) side = note.side;
  }
  Side last = Side::Opponent;
  for (ChartSection& section : sections)
    last = section.side = section.side == Side::None ? last : section.side;
}

// Times count from the start of the song, so a duet's second voice may stand in the nearest section of its
// side.
std::size_t NearestOfSide(const std::vector<ChartSection>& sections, std::size_t from, Side side) {
  for (std::size_t distance = 0; distance < sections.size(); ++distance) {
    if (distance <= from && sections[from - distance].side == side) return from - distance;
    if (from + distance < sections.size() && sections[from + distance].side == side) return from + distance;
  }
  throw std::runtime_error("each singer needs a bar alone");
}

double Milliseconds(const Score& score, double step) {
  return std::round(score.timeline.Seconds(step) * 1e6) / 1e3;
}

Json NoteEntry(const Score& score, const ChartNote& note) {
  double start = Milliseconds(score, note.step);
  double hold = note.holdSteps > 0 ? Milliseconds(score, note.step + note.holdSteps) - start : 0;
  return {start, note.lane, std::round(hold * 1e3) / 1e3, "", note.key};
}

Json SectionEntry(const Score& score, const ChartSection& section, int& bpm) {
  Json entry = {{"mustHitSection", section.side == Side::Player}, {"sectionBeats", section.beats}};
  if (int now = score.timeline.BpmAt(section.start); now != bpm) {
    entry["changeBPM"] = true;
    entry["bpm"] = bpm = now;
  }
  entry["sectionNotes"] = section.notes;
  return entry;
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
    for (const Note& note : NotesOf(track, score, level)) {
      double hold = note.length < holdFrom ? 0 : note.length - letGoEarlier;
      if (level == Level::Voice) hold = note.length;
      notes.push_back({note.step, hold, note.lane, note.key, track.side});
      if (RulesOf(level).doubles && note.accent)
        notes.push_back({note.step, 0, (note.lane + 2) % lanes, note.key, track.side});
    }
  }
  std::stable_sort(notes.begin(), notes.end(),
                   [](const ChartNote& a, const ChartNote& b) { return a.step < b.step; });
  return notes;
}

std::string ChartText(const Score& score, Level level) {
  auto notes = ChartNotes(score, level);
  auto sections = MakeSections(score);
  ChooseSides(sections, notes);
  for (const ChartNote& note : notes) {
    std::size_t section = NearestOfSide(sections, SectionAt(sections, note.step), note.side);
    sections[section].notes.push_back(NoteEntry(score, note));
  }
  int start = score.timeline.BpmAt(0), bpm = start;
  Json entries = Json::array();
  for (const ChartSection& section : sections) entries.push_back(SectionEntry(score, section, bpm));
  Json song = {{"song", score.title},
               {"bpm", start},
               {"speed", score.speed},
               {"needsVoices", "true"},
               {"player1", score.player},
               {"player2", score.opponent},
               {"gfVersion", score.companion},
               {"stage", score.stage},
               {"notes", entries}};
  return Json{{"song", song}}.dump() + "\n";
}

}  // namespace sound
