#include "song_figures.h"

#include <gtest/gtest.h>

#include "small_score.h"

namespace sound {
namespace {

// At 120 beats a minute a step lasts an eighth of a second.
TEST(SongFigures, CountWhatIsWritten) {
  Score score = SmallScore(smallHead + R"(
track clap drum clap
hard doubles beside clap
[rest 2]
chords C
[verse 4]
chords C
clap    x...
skipper | ~
pip     | c5.4! d5.2 e5.2 g5.4 -.4 | c5.16 | ~
order rest verse rest)")
                    .Read();

  TuneFigures tune = MeasureTune(score);
  EXPECT_EQ(tune.notes, 5);
  EXPECT_DOUBLE_EQ(tune.steps, 2 / 3.0);  // the breath before the last note is no interval
  EXPECT_DOUBLE_EQ(tune.leaps, 1 / 3.0);
  EXPECT_DOUBLE_EQ(tune.chordTones, 4 / 5.0);
  EXPECT_DOUBLE_EQ(tune.endsBefore, 8);

  ChartFigures chart = MeasureChart(score, Level::Hard);
  EXPECT_EQ(chart.notes, 5 + 1 + 1);
  EXPECT_EQ(chart.firstPress, 4);
  EXPECT_EQ(chart.doubles, 1);
  EXPECT_EQ(chart.holds, 1);
  EXPECT_EQ(chart.besideHolds, 1);
  EXPECT_EQ(chart.follows, 1);
  EXPECT_GE(chart.sameLane, 0.15);
}

// The drums change in the fourth bar. The chorus returns once, a tone higher, and its second half on other
// drums.
TEST(SongFigures, KnowAHookWhenItReturns) {
  Score score = SmallScore(smallHead + R"(
track clap drum clap
[rest 2]
clap    x...x...x...x...
[verse 1]
clap    x...x...x...x...
pip     | c5.4 c5.4 c5.8
[chorus 2]
clap    x...x...x.x.x...
pip     | e5.4 e5.2 e5.10! | f5.4 f5.2 f5.10!
[last 2 like chorus]
up      2
clap    x...x...x.x.x... x.x.x.x.x.x.x...
order rest verse chorus verse last rest)")
                    .Read();

  const TuneFigures tune = MeasureTune(score);
  EXPECT_EQ(tune.hooks, 2);
  EXPECT_EQ(tune.returning, 3);
  EXPECT_EQ(tune.sameWords, 1);
  EXPECT_DOUBLE_EQ(tune.pushed, 4 / 18.0);
  EXPECT_DOUBLE_EQ(tune.lift, 4.5);
  EXPECT_DOUBLE_EQ(tune.previewed, 4 / 20.0);
  EXPECT_EQ(tune.sameDrums, 3);
  EXPECT_EQ(tune.rise, 2);
  EXPECT_EQ(tune.newDrums, 0.5);
  for (Level level : {Level::Easy, Level::Normal, Level::Hard})
    EXPECT_EQ(MeasureChart(score, level).sameArrows, 1) << Suffix(level);
}

// Five notes are a refrain wherever they stand on the scale, whoever plays them, and however they go on.
TEST(SongFigures, HearTheRefrainOnOtherSteps) {
  const Score score = SmallScore(smallHead + R"(
track harp synth pluck
[rest 4]
harp    | a4.2 a4.2 f5.4 e5.4 d5.4 | g4.2 g4.2 e5.4 f5.4 c5.4 | g4.2 g4.4 e5.2 d5.4 c5.4 | ~
[chorus 2]
pip     | c5.2 c5.2 a5.4! g5.4 f5.4 | d5.2 d5.2 b5.4! a5.4 g5.4
order rest chorus rest)")
                          .Read();
  EXPECT_EQ(MeasureTune(score).hooks, 2 + 2);  // neither what goes on upwards nor what limps
}

}  // namespace
}  // namespace sound
