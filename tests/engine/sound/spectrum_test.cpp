#include "engine/sound/spectrum.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

using namespace engine;

// Half a second of a low tone, then half a second of a high one at half its height.
TEST(Spectrum, ShowsWhatIsHeardWhere) {
  std::vector<std::int16_t> samples;
  for (int i = 0; i < Clip::rate; ++i) {
    const bool low = i < Clip::rate / 2;
    samples.push_back(
        std::int16_t((low ? 32767 : 16384) * std::sin(2 * M_PI * (low ? 80 : 5000) * i / Clip::rate)));
  }
  const Clip clip(samples);
  std::array<float, 12> early{}, late{};
  Spectrum(clip, 0.25, early);
  Spectrum(clip, 0.75, late);
  auto loudest = [](auto& bands) { return std::max_element(bands.begin(), bands.end()) - bands.begin(); };
  EXPECT_EQ(loudest(early), 1);  // 40 Hz × 1.65 … 1.65²
  EXPECT_EQ(loudest(late), 9);
  EXPECT_NEAR(early[1], 1, 0.15);
  EXPECT_NEAR(late[9], 0.5, 0.05);
  EXPECT_LT(late[1], 0.01);

  EXPECT_NEAR(Loudness(clip, 0.25), std::sqrt(0.5), 0.01);
  EXPECT_NEAR(Loudness(clip, 0.75), std::sqrt(0.5) / 2, 0.01);
  EXPECT_EQ(Loudness(clip, 5), 0);
}
