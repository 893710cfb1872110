#include "charts/tempo.h"

#include <fmt/format.h>

#include "song.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

// "10-20: 150 to 180, steps 80-180, beats 20-45"
std::vector<std::string> Shown(const std::vector<BPMInfo>& changes) {
  std::vector<std::string> lines;
  for (auto& change : changes)
    lines.push_back(fmt::format("{}-{}: {} to {}, steps {}-{}, beats {}-{}", change.startTime, change.endTime,
                                change.fromBpm, change.toBpm, change.curStepAtStartTime,
                                change.curStepAtEndTime, change.curBeatAtStartTime, change.curBeatAtEndTime));
  return lines;
}

Note Section(int beats, int newBpm = 0) {
  Note section;
  section.sectionBeats = beats;
  section.changeBPM = newBpm != 0;
  section.bpm = newBpm;
  return section;
}

NotePtr WithTempo(float time, int bpm) {
  auto note = MakeNote(time);
  note->bpm = bpm;
  return note;
}

}  // namespace

TEST(Tempo, SlopesToTheNotesThatCarryIt) {
  Notes notes = {MakeNote(1), WithTempo(10, 150), MakeNote(15), WithTempo(20, 180)};
  EXPECT_THAT(
      Shown(BuildBpmChangesFromNotes(notes, 120)),
      ElementsAre("0-10: 120 to 150, steps 0-80, beats 0-20", "10-20: 150 to 180, steps 80-180, beats 20-45",
                  "20-999999: 180 to 180, steps 180-999999, beats 45-999999"));
  notes.pop_back();
  EXPECT_THAT(Shown(BuildBpmChangesFromNotes(notes, 120)),
              ElementsAre("0-10: 120 to 150, steps 0-80, beats 0-20",
                          "10-999999: 150 to 150, steps 80-999999, beats 20-999999"))
      << "the count goes on after a single change, too";
  EXPECT_TRUE(BuildBpmChangesFromNotes({MakeNote(1)}, 120).empty());
}

TEST(Tempo, JumpsWhereASectionBegins) {
  Level song;
  song.bpm = 120;
  song.notes = {Section(4), Section(0), Section(4, 60), Section(4, 60)};
  EXPECT_THAT(Shown(BuildBpmChangesFromSections(song)),
              ElementsAre("0-4: 0 to 120, steps 0-32, beats 0-8",
                          "4-12: 120 to 60, steps 32-999999, beats 8-999999"));
  EXPECT_EQ(song.notes[1].sectionBeats, 4);

  song.notes = {Section(4), Section(4, 90)};
  song.notes[1].changeBPM = false;
  EXPECT_TRUE(BuildBpmChangesFromSections(song).empty()) << "only a section that says so changes it";

  song.bpm = 0;  // as if at 120
  song.notes = {Section(4), Section(4, 60)};
  const auto changes = BuildBpmChangesFromSections(song);
  EXPECT_EQ(changes[0].toBpm, 120) << "dancers go by it";
  EXPECT_EQ(changes[1].startTime, 2);
  song.notes = {Section(4, 60), Section(4, 0), Section(4, 90)};
  song.notes[1].changeBPM = true;
  EXPECT_EQ(BuildBpmChangesFromSections(song).back().fromBpm, 60) << "0 is none, and the one before goes on";
}

TEST(Tempo, AtSomeTime) {
  std::vector<BPMInfo> changes = {BPMInfo(0, 10, 100, 200), BPMInfo(10, 20, 200, 300)};
  changes[1].curStepAtStartTime = 80;
  struct Case {
    TempoStyle style;
    float time, bpm;
    int played;
  };
  for (const Case& c : {
           Case{TempoStyle::slopes, 5, 150, 100},
           Case{TempoStyle::jumps, 5, 200, 200},
           Case{TempoStyle::slopes, 15, 250, 200},
           Case{TempoStyle::slopes, 30, 90, 200},  // no slope; the clock keeps the last tempo
           Case{TempoStyle::jumps, 30, 90, 300},
       }) {
    EXPECT_EQ(BpmByTime(changes, c.style, c.time, 90), c.bpm) << c.time;
    EXPECT_EQ(TempoAt(changes, c.style, c.time)->bpm, c.played) << c.time;
  }
  EXPECT_EQ(TempoAt(changes, TempoStyle::jumps, 30)->step, 80);
  EXPECT_FALSE(TempoAt({}, TempoStyle::jumps, 5));
}
