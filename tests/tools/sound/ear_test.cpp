#include "ear.h"

#include <gtest/gtest.h>

#include "small_score.h"
#include "song_figures.h"

namespace sound {
namespace {

Stereo Hum(double frequency, double loudness) {
  Stereo sound(Samples(6));
  Sine sine;
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    const double now = loudness * sine(frequency);
    sound.Add(i, now, now);
  }
  return sound;
}

// A bell rings above a loud bass, but not beside a loud horn in its own octave; and a voice never hides it.
TEST(Ear, HearsAnInstrumentWhereItIsStrongest) {
  const Score score = SmallScore(smallHead + R"(
track bell synth bell
hell bell
[rest 2]
[verse 1]
chords C
bell 1~
pip | -.8 c5.8
order rest verse rest)")
                          .Read();
  const Track &bass = score.tracks[0], &pip = score.tracks[2], &bell = score.tracks[3];
  auto heard = [&](double frequency) {
    Ear ear(score);
    ear.Hear(bell, Hum(2880, 0.1));
    ear.Hear(bass, Hum(frequency, 0.4));
    ear.Hear(pip, Hum(2880, 1));
    return ear.Compare().at("bell").at(32);
  };
  EXPECT_GT(heard(90), 20);
  EXPECT_NEAR(heard(2880), -12, 0.5);
}

// Of four strokes the first two fall between sung notes and stand in the chart.
TEST(Ear, CountsWhatOneTapsAndHardlyHears) {
  const Score score = SmallScore(smallHead + R"(
track bell synth bell
hell bell
[rest 2]
[verse 1]
chords C
bell 1.1.1...1.......
pip | -.1 c5.3 c5.12
order rest verse rest)")
                          .Read();
  const TapFigures taps = MeasureTaps(score, Level::Hell, {{"bell", {{32, 3}, {34, -9}, {36, -9}, {40, 1}}}});
  EXPECT_EQ(taps.taps, 2);
  EXPECT_EQ(taps.faint, 1);
}

}  // namespace
}  // namespace sound
