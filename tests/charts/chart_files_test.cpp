#include "charts/own_chart.h"

#include <fmt/format.h>

#include "charts/standard_chart.h"
#include "song.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// "1.5 s, lane 2, player, held 0.5 s, tag x, pitch 60"
std::string Shown(const BoxBaseData& note) {
  std::string text = fmt::format("{} s, lane {}, {}", note.start_time, note.note_id,
                                 note.gfSection        ? "girlfriend"
                                 : note.mustHitSection ? "player"
                                                       : "opponent");
  if (note.length != 0) text += fmt::format(", held {} s", note.length);
  if (!note.note_tag.empty()) text += ", tag " + note.note_tag;
  if (note.midi != 0) text += fmt::format(", pitch {}", note.midi);
  if (note.bpm) text += fmt::format(", tempo {}", *note.bpm);
  return text;
}

std::vector<std::string> Shown(const Notes& notes) {
  std::vector<std::string> lines;
  for (auto& note : notes) lines.push_back(Shown(*note));
  return lines;
}

std::string Report(ChartFaults& faults) {
  LogCapture log;
  faults.Report("a chart", "played on");
  return log.lines.empty() ? "" : log.lines[0];
}

// What becomes of one note, and what the log says.
struct NoteCase {
  const char *written, *read, *fault;
};

}  // namespace

TEST(StandardChart, ReadsTheNotesOfASection) {
  for (const NoteCase& c : std::initializer_list<NoteCase>{
           {"[1000, 2, 0]", "1 s, lane 2, player, pitch 2", ""},
           {"[1000, 2, 0, \"Hey\"]", "1 s, lane 2, player, tag Hey, pitch 2", ""},
           {"[1000, 6, 500, \"x\", 60]", "1 s, lane 6, player, held 0.5 s, tag x, pitch 60", ""},
           {"[1000, 1, -5, 7, null]", "1 s, lane 1, player, tag 7, pitch 1", ""},
           {"[250.5, -1, \"Lyric\", \"a\", \"b\"]", "0.2505 s, lane -1, player, tag a", ""},
           {"[0, 0, null]", "0 s, lane 0, player", ""},
           {"[-20, 0, 0]", "-0.02 s, lane 0, player", ""},
           {"[-5000, 0, 0]", "", "Invalid section data"},
           {"[null, 0, 0]", "", "Invalid section data"},
           {"[1000, null, 0]", "", "Invalid section data"},
           {"[1000, 2]", "", "Invalid section data"},
           {"null", "", "Invalid section data"},
           {"{}", "", "Invalid section data"},
           {"[\"soon\", 2, 0]", "", "Invalid section data"},
           {"[1e30, 2, 0]", "", "Invalid section data"},
           {"[1000, 2, 1e30]", "1 s, lane 2, player, pitch 2", ""},
       }) {
    ChartFaults faults;
    auto chart =
        ReadStandardChart(std::string(R"({"song": {"notes": [{"mustHitSection": true, "sectionNotes": [)") +
                              c.written + "]}]}}",
                          faults);
    ASSERT_TRUE(chart) << c.written;
    EXPECT_EQ(chart->notes.empty() ? "" : Shown(*chart->notes[0]), c.read) << c.written;
    EXPECT_THAT(Report(faults), HasSubstr(c.fault)) << c.written;
  }
}

TEST(StandardChart, GivesNotesTheSideAndTempoOfTheirSection) {
  ChartFaults faults;
  auto chart = ReadStandardChart(R"({"song": {"song": "My Song", "bpm": 150.7, "gf": "miri", "notes": [
    {"sectionNotes": [[3000, 0, 0], [1000, 0, 0]]},
    null,
    {"changeBPM": true, "bpm": 90, "sectionNotes": []},
    {"mustHitSection": true, "bpm": 70},
    {"mustHitSection": true, "gfSection": true, "sectionNotes": [[4000, 3, 0], [5000, 4, 0]]}]}})",
                                 faults);
  ASSERT_TRUE(chart);
  EXPECT_THAT(Shown(chart->notes),
              ElementsAre("1 s, lane 0, opponent", "3 s, lane 0, opponent",
                          "4 s, lane 3, girlfriend, pitch 3, tempo 90", "5 s, lane 4, player, pitch 4"));
  EXPECT_EQ(chart->level.song.song, "my-song");
  EXPECT_EQ(chart->level.song.gfVersion, "miri");
  EXPECT_EQ(chart->level.song.notes.size(), 4u);
  EXPECT_EQ(chart->segments.size(), 3u);
  EXPECT_THAT(Report(faults), HasSubstr("Missing or invalid sectionNotes in section 2"));
}

TEST(OwnChart, ReadsNotesWithShortAndLongKeys) {
  for (const NoteCase& c : std::initializer_list<NoteCase>{
           {R"({"b1": 1.5, "h1": 2, "f1": true, "n1": 0.5, "q1": "x", "midi": 60})",
            "1.5 s, lane 2, player, held 0.5 s, tag x, pitch 60", ""},
           {R"({"start_time": 1.5, "note_id": 2, "note_tag": 5, "length": -1, "bpm": 90})",
            "1.5 s, lane 2, opponent, tag 5, tempo 90", ""},
           {R"({"q1": "a1"})", "0 s, lane 0, opponent, tag singer", ""},
           {R"({"q1": "a1 b1"})", "0 s, lane 0, opponent, tag a1 b1", ""},
           {R"(7)", "", "no note: 7"},
           {R"({"h1": "left"})", "", "no note"},
           {R"({"b1": -5})", "", "no note"},
       }) {
    ChartFaults faults;
    auto chart =
        ReadOwnChart(std::string(R"({"g1": [3, {"o1": [null, [null, )") + c.written + "]]}]}", faults);
    ASSERT_TRUE(chart) << c.written;
    EXPECT_EQ(chart->notes.empty() ? "" : Shown(*chart->notes[0]), c.read) << c.written;
    EXPECT_THAT(Report(faults), HasSubstr(c.fault)) << c.written;
  }
}

TEST(OwnChart, ReadsWhatHoldsForTheWholeSong) {
  ChartFaults faults;
  auto chart = ReadOwnChart(R"({"songName": "a1 days", "a1": "Miri", "bpm": 0, "speed_offset": 0.5, "e1": 12,
    "g1": [{"o1": [[{"b1": 2}], 5, [{"b1": 1}, {"b1": 3}]]}, {"segment_name": "end"}]})",
                            faults);
  ASSERT_TRUE(chart);
  EXPECT_EQ(chart->songName, "a1 days");
  EXPECT_EQ(chart->singer, "Miri");
  EXPECT_EQ(chart->bpm, 0);
  EXPECT_EQ(chart->offsetSpeed, 0.5f);
  EXPECT_EQ(chart->numNote, 12);
  EXPECT_THAT(Each(chart->notes, &BoxBaseData::start_time), ElementsAre(1, 2, 3));
  EXPECT_EQ(chart->segments[1].name, "end");

  chart = ReadOwnChart(R"({"e1": 1, "g1": [{"o1": [[{}, {}]]}]})", faults);
  EXPECT_EQ(chart->numNote, 2) << "none is lost to a wrong count";
  EXPECT_EQ(chart->bpm, 120);
}

TEST(Chart, PlaysWhatADamagedFileStillHolds) {
  struct Case {
    const char* text;
    std::size_t notes;
    const char* log;
  };
  for (const Case& c : std::initializer_list<Case>{
           {R"({"song": {"notes": [{"sectionNotes": [[1, 2, 0], [2, 1, 0], [3)", 2,
            "Failed to parse JSON data"},
           {R"({"song": {"notes": [{"sectionNotes": []}]}})", 0, "No boxes were loaded"},
           {R"({"song": {"notes": "sectionNotes"}})", 0, "Missing song notes data"},
           {R"(["sectionNotes"])", 0, "missing song data"},
           {R"({"track_1": [{"notes": [[{"note_id": 1}, {"note_id": 2}, )", 2, "Failed to parse JSON data"},
           {R"({"track_1": [{"notes": [[]]}]})", 0, "No boxes were loaded"},
           {R"({"track_1": 5})", 0, "track_1 is not a valid array"},
           {R"({"bpm": 90})", 0, "track_1 data is missing"},
           {"no JSON", 0, "Failed to parse JSON data"},
       }) {
    ChartFaults faults;
    std::size_t notes = 0;
    if (IsStandardChart(c.text)) {
      if (auto chart = ReadStandardChart(c.text, faults)) notes = chart->notes.size();
    } else if (auto chart = ReadOwnChart(c.text, faults)) {
      notes = chart->notes.size();
    }
    EXPECT_EQ(notes, c.notes) << c.text;
    EXPECT_THAT(Report(faults), testing::AllOf(HasSubstr("a chart: "), HasSubstr(c.log))) << c.text;
  }
}
