/*
 * Checks the search for onsets and beats on synthetic music whose note times are known. Piano
 * renders a list of times and keys into a clip, FindRhythm analyses it, and the results are
 * compared with that list within a few hundredths of a second.
 */
#include "engine/sound/rhythm.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// A tone of each key at its time.
Clip Piano(double length, const std::vector<std::pair<double, int>>& keys) {
  std::vector<std::int16_t> samples(std::size_t(length * Clip::rate));
  for (auto& [time, key] : keys)
    for (std::size_t i = 0, at = std::size_t(time * Clip::rate); at + i < samples.size() && i < Clip::rate;
         ++i) {
      // Key 69 is 440 Hz and twelve keys make an octave, so 57 gives 220 Hz and 81 gives 880 Hz.
      const double second = double(i) / Clip::rate, pitch = 440 * std::exp2((key - 69) / 12.);
      // Added to what is there, so notes may ring into each other. They fade fast enough for the
      // sum to stay within 16 bits.
      samples[at + i] =
          std::int16_t(samples[at + i] + 9000 * std::exp(-9 * second) * std::sin(2 * M_PI * pitch * second));
    }
  return Clip(samples);
}

}  // namespace

TEST(Rhythm, HasEveryNoteAtItsTimeAndTheBeatBelow) {
  std::vector<std::pair<double, int>> keys;  // eighths at 100 beats a minute, in turn low and high
  for (int i = 0; i < 40; ++i) keys.emplace_back(0.5 + 0.3 * i, i % 2 ? 81 : 57);
  const Rhythm rhythm = FindRhythm(Piano(13, keys));
  ASSERT_EQ(rhythm.onsets.size(), keys.size());
  for (std::size_t i = 0; i < keys.size(); ++i) {
    EXPECT_NEAR(rhythm.onsets[i].time, keys[i].first, 0.015);
    if (i % 2) EXPECT_GT(rhythm.onsets[i].pitch, rhythm.onsets[i - 1].pitch + 0.7);
  }
  for (double beat : rhythm.beats) {
    // Counts eighths from the first note: a beat at 1.1 s gives 2. It may lie at most a tenth of
    // an eighth, 0.03 s, beside one.
    const double eighths = (beat - 0.5) / 0.3;
    EXPECT_NEAR(eighths, std::round(eighths), 0.1);
  }
}

// From 100 to 150 beats a minute within half a minute.
TEST(Rhythm, FollowsABandThatPlaysFasterAndFaster) {
  std::vector<std::pair<double, int>> keys;
  std::vector<double> played;
  // The beat shrinks from 0.6 s to about 0.4 s over some 62 beats.
  for (double time = 0.5, beat = 0.6; time < 31; time += beat, beat *= 0.9935) {
    played.push_back(time);
    keys.emplace_back(time, 57);
    keys.emplace_back(time + beat / 2, 81);
  }
  const Rhythm rhythm = FindRhythm(Piano(31, keys));
  // Close enough to rule out a tempo taken at half or double speed.
  EXPECT_NEAR(double(rhythm.beats.size()), double(played.size()), 3);
  for (double beat : rhythm.beats) {
    // Finds the first played beat that is not too early; this needs played in rising order, which
    // the loop above ensures.
    const auto next = std::ranges::lower_bound(played, beat - 0.03);
    EXPECT_TRUE(next != played.end() && *next < beat + 0.03) << beat;
  }
}

TEST(Rhythm, IsEmptyWhereNothingBegins) {
  EXPECT_TRUE(FindRhythm(Clip()).onsets.empty());
  EXPECT_TRUE(FindRhythm(Clip(std::vector<std::int16_t>(Clip::rate * 5))).onsets.empty());
}
