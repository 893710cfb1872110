#include "chart.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "small_score.h"

namespace sound {
namespace {

// Two bars of rest, then both singers in turn and together, with a tempo change in the middle of a bar.
const std::string duet = smallHead + R"(
bpm 120
[rest 2]
[verse 4]
at 2.3  bpm 150
skipper | c4.2 d4.1 e4.1 g4.4! -.8 | -.16 | c4.8 -.8 | ~
pip     | -.16 | c5.2 d5.2 e5.2 f5.2 g5.8 | e5.8 -.8 | ~
order rest verse rest)";

nlohmann::json ReadChart(const Score& score, Level level) {
  return nlohmann::json::parse(ChartText(score, level))["song"];
}

TEST(Chart, NoteTimesAreThoseOfTheMusicAndKeepTheirSide) {
  Score score = SmallScore(duet).Read();
  std::vector<std::pair<double, bool>> expected, written;
  for (const Track& track : score.tracks)
    for (const Note& note : track.notes)
      expected.emplace_back(score.timeline.Seconds(note.step) * 1000, track.side == Side::Player);
  auto chart = ReadChart(score, Level::Voice);
  for (auto& section : chart["notes"])
    for (auto& note : section["sectionNotes"]) written.emplace_back(note[0], section["mustHitSection"]);

  std::sort(expected.begin(), expected.end());
  std::sort(written.begin(), written.end());
  ASSERT_EQ(written.size(), expected.size());
  for (std::size_t i = 0; i < expected.size(); ++i) {
    EXPECT_NEAR(written[i].first, expected[i].first, 0.001);
    EXPECT_EQ(written[i].second, expected[i].second);
  }
}

// The game adds up the sections to know when the tempo changes.
TEST(Chart, SectionsLastAsLongAsTheSong) {
  Score score = SmallScore(duet).Read();
  auto chart = ReadChart(score, Level::Normal);
  int bpm = chart["bpm"], changes = 0;
  double seconds = 0;
  for (auto& section : chart["notes"]) {
    if (section.value("changeBPM", false)) {
      bpm = section["bpm"];
      ++changes;
      EXPECT_DOUBLE_EQ(seconds, score.timeline.Seconds(3 * 16 + 8));
    }
    seconds += section["sectionBeats"].get<int>() * 60.0 / bpm;
  }
  EXPECT_EQ(changes, 1);
  EXPECT_NEAR(seconds, score.Seconds(), 1e-9);
}

TEST(Chart, EasyIsFriendlyAndHardHasChords) {
  Score score = SmallScore(duet).Read();
  auto easy = ChartNotes(score, Level::Easy), hard = ChartNotes(score, Level::Hard);
  auto startsOf = [&](const std::vector<ChartNote>& notes, Side side) {
    std::vector<double> steps;
    for (const ChartNote& note : notes)
      if (note.side == side) steps.push_back(note.step);
    return steps;
  };
  EXPECT_THAT(startsOf(easy, Side::Opponent), testing::ElementsAre(32, 36, 64));
  EXPECT_THAT(startsOf(hard, Side::Opponent), testing::ElementsAre(32, 34, 35, 36, 36, 64));
}

TEST(Chart, HigherNotesLieFurtherRight) {
  Score score = SmallScore(duet).Read();
  std::vector<int> lanes;
  for (const ChartNote& note : ChartNotes(score, Level::Hard))
    if (note.side == Side::Player && note.step < 64) lanes.push_back(note.lane);
  EXPECT_TRUE(std::is_sorted(lanes.begin(), lanes.end()));
  EXPECT_EQ(lanes.front(), 0);
  EXPECT_EQ(lanes.back(), 3);
}

}  // namespace
}  // namespace sound
