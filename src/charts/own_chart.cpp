/*
 * Turns the JSON text of our own format into an OwnChart, going down from the root through the
 * track, its segments and their groups to single notes. Find and LongText undo the shortening of
 * keys and texts on the way. Faults are reported to ChartFaults and the reading goes on with what
 * is left, except where there is no root object or no list of segments to go on with.
 */
#include "own_chart.h"

#include <algorithm>

#include "core/given.h"

namespace quorvel {

using KeyPair = std::pair<std::string_view, std::string_view>;
static constexpr KeyPair shortKeys[] = {{"a1", "singer"},     {"b1", "start_time"},  {"c1", "min_length"},
                                        {"d1", "max_length"}, {"e1", "num_note"},    {"f1", "mustHitSection"},
                                        {"g1", "track_1"},    {"h1", "note_id"},     {"i1", "sub_size_y"},
                                        {"k1", "size_y"},     {"l1", "extra_notes"}, {"n1", "length"},
                                        {"o1", "notes"},      {"p1", "num"},         {"q1", "note_tag"}};

static const JsonValue& Find(const JsonValue& object, std::string_view key) {
  // The long key comes first and the short one is tried only when it holds nothing, so files of
  // both kinds can be read, even mixed ones. Keys outside the table have no second form.
  const JsonValue& value = object[key];
  if (!value.IsNone()) return value;
  auto pair = std::ranges::find(shortKeys, key, &KeyPair::second);
  return pair == std::end(shortKeys) ? value : object[pair->first];
}

// Texts are shortened with the same table.
static std::string LongText(std::string text) {
  // A text that is no short key comes back unchanged; "q1" becomes "note_tag".
  auto pair = std::ranges::find(shortKeys, text, &KeyPair::first);
  return pair == std::end(shortKeys) ? text : std::string(pair->second);
}

static std::optional<BoxBaseData> ReadNote(const JsonValue& entry) {
  auto time = ReadNoteTime(Find(entry, "start_time"), 1);
  // A note may lack its id but not its time. An id that is there must be a number.
  if (!entry.IsObject() || !time || !IsNumberOrNone(Find(entry, "note_id"))) return std::nullopt;
  BoxBaseData note;
  note.note_id = Find(entry, "note_id").Int();
  note.mustHitSection = Find(entry, "mustHitSection").Bool();
  note.note_tag = LongText(ReadTag(Find(entry, "note_tag")));
  // A negative or unreadable length becomes 0, which keeps the end of a note from lying before its
  // start.
  note.length = std::max(0.f, ReadSeconds(Find(entry, "length"), 1).value_or(0));
  note.start_time = *time;
  // A missing tempo is read as -1. BuildBpmChangesFromNotes takes only tempos above 0, so such a
  // note changes nothing.
  note.bpm = Given(entry["bpm"].Int(-1));
  note.midi = entry["midi"].Int();
  return note;
}

static Notes ReadGroup(const JsonValue& entries, OwnChart& chart, ChartFaults& faults) {
  Notes group;
  if (!entries.IsList()) {
    faults.Warning("LoadV1: no group of notes: " + Shown(entries));
    return group;
  }
  for (const JsonValue& entry : entries.Items()) {
    // Empty entries are passed over in silence; whatever else is no note gets a warning.
    if (entry.IsNone()) continue;
    if (auto note = ReadNote(entry))
      chart.Keep(std::move(*note), group);
    else
      faults.Warning("LoadV1: no note: " + Shown(entry));
  }
  return group;
}

static ChartSegment ReadSegment(const JsonValue& entry, OwnChart& chart, ChartFaults& faults) {
  ChartSegment segment;
  segment.startTime = Find(entry, "start_time").Int();
  segment.endTime = entry["end_time"].Int();
  segment.speed = ReadFigure(entry["speed"], 1);
  segment.offsetTime = entry["offset_time"].Int();
  segment.name = LongText(entry["segment_name"].Text());
  // A group that is no list still takes its place as an empty one, while an empty entry takes
  // none.
  for (const JsonValue& group : Find(entry, "notes").Items())
    if (!group.IsNone()) segment.notes.push_back(ReadGroup(group, chart, faults));
  return segment;
}

static void ReadTrack(const JsonValue& track, OwnChart& chart, ChartFaults& faults) {
  // The errors here end only the track. The caller still gets a chart with its song data, but
  // without notes.
  if (track.IsNone()) return faults.Error("LoadV1: track_1 data is missing");
  if (!track.IsList()) return faults.Error("LoadV1: track_1 is not a valid array");
  for (const JsonValue& segment : track.Items())
    if (segment.IsObject()) chart.segments.push_back(ReadSegment(segment, chart, faults));
  if (chart.notes.empty()) faults.Warning("LoadV1: No boxes were loaded from the data");
  // Has to wait until all segments are read, since they may overlap in time and
  // BuildBpmChangesFromNotes needs the notes in order.
  chart.SortByTime();
}

std::optional<OwnChart> ReadOwnChart(const std::string& text, ChartFaults& faults) {
  JsonTree tree = ReadJsonTree(text);
  const JsonValue& root = tree.root;
  // A parse fault alone does not stop the reading: if a root object came out all the same, its
  // contents are used.
  if (!tree.fault.empty() || !root.IsObject())
    faults.Error("LoadV1: Failed to parse JSON data " + tree.fault);
  if (!root.IsObject()) return std::nullopt;

  OwnChart chart;
  chart.minLength = Find(root, "min_length").Int();
  chart.bpm = root["bpm"].Int(120);
  chart.offsetSpeed = ReadFigure(root["speed_offset"]);
  chart.songName = LongText(root["songName"].Text());
  chart.singer = LongText(Find(root, "singer").Text());
  ReadTrack(Find(root, "track_1"), chart, faults);
  // A file that names 50 notes but yields 80 gets 80; one that names 100 keeps 100.
  chart.numNote = std::max(Find(root, "num_note").Int(), int(chart.notes.size()));  // all of them are played
  return chart;
}

}  // namespace quorvel
