#include "chart.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace sound {

namespace {

using Json = nlohmann::ordered_json;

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
