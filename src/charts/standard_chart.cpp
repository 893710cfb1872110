/*
 * Turns the JSON text of the shared format into a StandardChart: first the data of the song, then
 * its sections, then the notes of each. The sections are kept in the level, where
 * BuildBpmChangesFromSections later finds their lengths and tempos, while the notes go to the
 * chart in groups, one for each section that has a list. Bad notes are reported and passed over.
 */
#include "standard_chart.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "charts/lanes.h"
#include "core/texts/text_utils.h"

namespace quorvel {

// A plain search of the text, done without parsing, so the word counts wherever it stands.
bool IsStandardChart(const std::string& text) { return text.find("sectionNotes") != text.npos; }

static Note ReadSection(const JsonValue& entry) {
  Note section;
  // Taken as it is; a length that makes no sense is set to four beats in
  // BuildBpmChangesFromSections.
  section.sectionBeats = entry["sectionBeats"].Int();
  section.typeOfSection = entry["typeOfSection"].Int();
  section.gfSection = entry["gfSection"].Bool();
  section.altAnim = entry["altAnim"].Bool();
  section.mustHitSection = entry["mustHitSection"].Bool();
  section.changeBPM = entry["changeBPM"].Bool();
  section.bpm = entry["bpm"].Int();
  section.lengthInSteps = entry["lengthInSteps"].Number();
  return section;
}

static Level ReadLevel(const JsonValue& song) {
  Level level;
  // The pairs hold references, so the loop below writes straight into the level.
  const std::pair<const char*, std::string&> texts[] = {
      {"player1", level.player1}, {"player2", level.player2},         {"player3", level.player3},
      {"player4", level.player4}, {"gfVersion", level.gfVersion},     {"gf", level.gf},
      {"song", level.song},       {"splashSkin", level.splashSkin},   {"arrowSkin", level.arrowSkin},
      {"stage", level.stage},     {"needsVoices", level.needsVoices}, {"validScore", level.validScore}};
  for (auto& [key, text] : texts) text = song[key].Text();
  // The key "gf" counts only where "gfVersion" gave nothing.
  if (level.gfVersion.empty()) level.gfVersion = level.gf;
  level.song = TextUtils::ToLower(level.song);
  // Together with the lower case, "My Song" becomes "my-song".
  std::ranges::replace(level.song, ' ', '-');
  level.bpm = ReadFigure(song["bpm"]);
  level.speed = ReadFigure(song["speed"]);
  return level;
}

static std::optional<BoxBaseData> ReadNote(const JsonValue& entry, const Note& section) {
  // A note is a list whose places have fixed meanings. Tag and pitch may be missing, so only the
  // first three are required.
  enum { time, id, length, tag, pitch };
  constexpr std::size_t fewest = 3;
  auto start = ReadNoteTime(entry[time], 1000);
  const bool isPlaced = entry[time].IsNumber() && entry[id].IsNumber();
  if (entry.Items().size() < fewest || !isPlaced || !start) return std::nullopt;
  BoxBaseData note;
  note.note_id = entry[id].Int();
  // Every note takes the side of its section here, whatever its lane. Changing sides is left to
  // the stage's NoteMappingData.
  note.mustHitSection = section.mustHitSection;
  // The second set of lanes is the other side's.
  note.gfSection = section.gfSection && note.note_id < Lanes::count;
  note.note_tag = ReadTag(entry[tag]);
  note.length = std::max(0.f, ReadSeconds(entry[length], 1000).value_or(0));
  note.start_time = *start;
  // Without a pitch of its own a note takes its lane id for one.
  note.midi = entry[pitch].IsNone() ? note.note_id : entry[pitch].Int();
  return note;
}

static void ReadSections(const JsonValue& entries, StandardChart& chart, ChartFaults& faults) {
  auto& sections = chart.level.song.notes;
  std::optional<int> newBpm;  // waits for the first note from its section on
  for (const JsonValue& entry : entries.Items()) {
    if (entry.IsNone()) continue;
    // Stored before its notes are checked, because a section without usable notes still takes up
    // time in the song. The reference holds for this round only, as the next one may move the
    // list.
    const Note& section = sections.emplace_back(ReadSection(entry));
    if (!entry["sectionNotes"].IsList()) {
      faults.Warning(
          fmt::format("LoadV2: Missing or invalid sectionNotes in section {}", sections.size() - 1));
      continue;
    }
    if (section.changeBPM) newBpm = section.bpm;
    Notes& group = chart.segments.emplace_back().notes.emplace_back();
    for (const JsonValue& each : entry["sectionNotes"].Items()) {
      auto note = ReadNote(each, section);
      if (!note) {
        faults.Warning("LoadV2: Invalid section data (missing required elements): " + Shown(each));
        continue;
      }
      // Taking the tempo also clears it, so one note alone carries a change. If a section changes
      // to 150 but has no valid note, the first valid one after it gets the 150, unless another
      // change comes first.
      note->bpm = std::exchange(newBpm, std::nullopt);
      chart.Keep(std::move(*note), group);
    }
  }
}

std::optional<StandardChart> ReadStandardChart(const std::string& text, ChartFaults& faults) {
  JsonTree tree = ReadJsonTree(text);
  if (!tree.fault.empty()) faults.Error("LoadV2: Failed to parse JSON data: " + tree.fault);
  const JsonValue& song = tree.root["song"];
  if (!song.IsObject()) {
    faults.Error("LoadV2: Wrong format of level data or missing song data");
    return std::nullopt;
  }
  StandardChart chart;
  // Must come before ReadSections, which fills the sections inside this level; assigned later, it
  // would wipe them out.
  chart.level.song = ReadLevel(song);
  // Reported, but no reason to stop: the data of the song is still returned.
  if (!song["notes"].IsList()) faults.Error("LoadV2: Missing song notes data");
  ReadSections(song["notes"], chart, faults);
  if (chart.notes.empty()) faults.Warning("LoadV2: No boxes were loaded from the data");
  chart.SortByTime();
  return chart;
}

}  // namespace quorvel
