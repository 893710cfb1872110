/*
 * Checks how notes become arrows: when they fall, on which side, in which lane, and how many
 * remain at each level. Short scores are examined either as the parsed text of ChartText, for
 * times and sections, or as the result of ChartNotes, for lanes and density. Positions are steps
 * from the start of the song, sixteen to a bar, so a verse after two bars of rest begins at step
 * 32. The score's timeline turns steps into seconds, tempo changes included.
 */
#include "chart.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "small_score.h"
#include "song_figures.h"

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
  // A note's side is read from its section alone. Both singers begin a note at step 64, so these
  // two match only if they are written in sections of different sides.
  for (auto& section : chart["notes"])
    for (auto& note : section["sectionNotes"]) written.emplace_back(note[0], section["mustHitSection"]);

  // One list was gathered track by track and the other section by section, so they can be compared
  // in pairs only after sorting.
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
      // Step 56 is two bars of rest, one bar of the verse and two beats, 7 seconds at 120 bpm. A
      // section must end exactly there, in the middle of a bar.
      EXPECT_DOUBLE_EQ(seconds, score.timeline.Seconds(3 * 16 + 8));
    }
    // Added after the tempo is read, because a change holds from the beginning of its own section.
    seconds += section["sectionBeats"].get<int>() * 60.0 / bpm;
  }
  EXPECT_EQ(changes, 1);
  EXPECT_NEAR(seconds, score.Seconds(), 1e-9);
}

// Keeps the order of ChartNotes, on which the exact lists below depend; a double arrow gives its
// step twice.
std::vector<double> StartsOf(const Score& score, Level level, Side side) {
  std::vector<double> steps;
  for (const ChartNote& note : ChartNotes(score, level))
    if (note.side == side) steps.push_back(note.step);
  return steps;
}

TEST(Chart, EasyIsFriendlyAndHardHasWhatTheSongAsksFor) {
  Score plain = SmallScore(duet).Read(), full = SmallScore(smallHead + R"(
track clap drum clap
hard doubles beside clap
[rest 2]
clap ....
[verse 4]
clap x...
skipper | c4.4! d4.1 e4.1 f4.2 -.8 | -.16 | c4.16 | ~
order rest verse rest)")
                                                    .Read();
  // Easy drops the short notes at 34 and 35 and keeps those that fall on a beat.
  EXPECT_THAT(StartsOf(plain, Level::Easy, Side::Opponent), testing::ElementsAre(32, 36, 64));
  EXPECT_THAT(StartsOf(plain, Level::Hard, Side::Opponent), testing::ElementsAre(32, 34, 35, 36, 64));
  // The accent at 32 is doubled. The note at 64 is held for sixteen steps, and the claps at 68 and
  // 72 join it, but not the one at 76.
  EXPECT_THAT(StartsOf(full, Level::Hard, Side::Opponent),
              testing::ElementsAre(32, 32, 36, 37, 38, 64, 68, 72));
}

// So many notes a second as its author allows, and the heaviest stay.
TEST(Chart, ASongSaysHowDenseItGets) {
  Score score = SmallScore(smallHead + R"(
normal 2
[rest 2]
[verse 4]
pip | c5.2 d5.2 e5.2 f5.2 c5.2 d5.2 e5.2 f5.2 | ~
order rest verse rest)")
                    .Read();
  // In a bar of two seconds these eight notes come four a second. A limit of two leaves every
  // other one, four steps or half a second apart.
  EXPECT_THAT(StartsOf(score, Level::Normal, Side::Player), testing::ElementsAre(32, 36, 40, 44));
  EXPECT_EQ(StartsOf(score, Level::Hard, Side::Player).size(), 8u);
}

// Whatever is sung: a roll, a held note that runs into the next, accents.
TEST(Chart, EachFingerHasTimeFromArrowToArrow) {
  Score score = SmallScore(smallHead + R"(
bpm 170
hard doubles
[rest 3]
[roll 4]
pip | c5.1 c5.1 c5.1 c5.1 c5.1 c5.1 c5.1 c5.1 c5.8! | c5.4! c5.4! c5.2 c5.2 c5.2 c5.2 | ~
order rest roll rest)")
                    .Read();
  // For each lane, the time in seconds from which it may be used again; zero lets the first arrow
  // through.
  std::array<double, 4> freeFrom{};
  for (const ChartNote& note : ChartNotes(score, Level::Hard)) {
    double& free = freeFrom[std::size_t(note.lane)];
    EXPECT_GE(score.timeline.Seconds(note.step) + 1e-6, free) << note.step;
    // A held arrow occupies its lane to the end, and 0.15 seconds more must pass. At 170 bpm a
    // step lasts about 0.088 seconds, so a roll may return to a lane after two steps but not after
    // one.
    free = score.timeline.Seconds(note.step + note.holdSteps) + 0.15;
  }
}

TEST(Chart, HigherNotesLieFurtherRight) {
  Score score = SmallScore(duet).Read();
  std::vector<int> lanes;
  for (const ChartNote& note : ChartNotes(score, Level::Hard))
    if (note.side == Side::Player && note.step < 64) lanes.push_back(note.lane);
  // Five rising notes share four lanes, so two neighbours may lie in the same one, which is_sorted
  // allows. The lower e5 at step 64 was left out above.
  EXPECT_TRUE(std::is_sorted(lanes.begin(), lanes.end()));
  EXPECT_EQ(lanes.front(), 0);
  EXPECT_EQ(lanes.back(), 3);
}

// A bass would lie on the left of everything that is sung.
TEST(Chart, OnHellBothHandsPlayTheBand) {
  Score score = SmallScore(smallHead + R"(
hell bass
[rest 2]
[verse 4]
chords C
bass   ..1...8...5...8.
pip    | c5.4 e5.4 g5.4 c6.4 | c6.4 g5.4 e5.4 c5.4 | ~
order rest verse rest)")
                    .Read();
  // Bass and tune alternate every two steps, four notes each to a bar. Were lanes chosen by pitch
  // across both, the low notes would crowd one hand.
  EXPECT_LE(MeasureChart(score, Level::Hell).busierHand, 0.6);
}

// Up goes right, down goes left, and what returns is played by the same fingers.
TEST(Chart, ArrowsMoveAsTheTuneDoes) {
  Score score = SmallScore(smallHead + R"(
[rest 2]
[verse 8]
pip | c5.2 e5.2 d5.2 g5.2 f5.4 a5.4 | g5.8 -.8 | -.32 | c5.2 e5.2 d5.2 g5.2 f5.4 a5.4 | g5.8 -.8 | ~
order rest verse rest)")
                    .Read();
  std::vector<int> lanes, keys;
  for (const ChartNote& note : ChartNotes(score, Level::Hard))
    if (note.side == Side::Player) lanes.push_back(note.lane), keys.push_back(note.key);
  ASSERT_EQ(lanes.size(), 14u);
  // The tune goes c e d g f a g, up and down by turns, so both directions are tested three times.
  for (std::size_t i = 1; i < 7; ++i) EXPECT_EQ(lanes[i] > lanes[i - 1], keys[i] > keys[i - 1]) << i;
  EXPECT_TRUE(std::equal(lanes.begin(), lanes.begin() + 7, lanes.begin() + 7));
}

}  // namespace
}  // namespace sound
