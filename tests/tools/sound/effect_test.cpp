/*
 * Writes small recipes to a temporary file, renders them and checks when layers sound, how loud
 * they peak, where the sound ends and how faults are told. Recipes count in milliseconds and
 * Samples in seconds, so a layer at 300 is looked for from 0.3. The fixture removes the file after
 * each test.
 */
#include "effect.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "font_player.h"
#include "mixing.h"

namespace sound {
namespace {

class Effect : public testing::Test {
 protected:
  ~Effect() override { std::filesystem::remove(file_); }
  Stereo Render(const std::string& recipe) {
    // The temporary stream closes here, so the recipe is complete on disk before RenderEffect
    // reads it.
    std::ofstream(file_) << recipe;
    return RenderEffect(file_, FontPlayer::installedFont);
  }
  std::string file_ = std::filesystem::temp_directory_path() / ("effect-" + std::to_string(getpid()));
};

TEST_F(Effect, LayersBeginAndPeakAsWritten) {
  Stereo sound = Render("// two knocks\ndrum wood at 100 db -12\ndrum wood at 300 db -6");
  auto loudest = [&](double from, double to) {
    double peak = 0;
    for (std::size_t i = Samples(from); i < Samples(to); ++i)
      peak = std::max<double>(peak, std::abs(sound.left[i]));
    return peak;
  };
  EXPECT_EQ(loudest(0, 0.1), 0);
  EXPECT_NEAR(loudest(0.1, 0.2), Decibels(-12), 1e-3);
  EXPECT_NEAR(loudest(0.3, 0.4), Decibels(-6), 1e-3);
  EXPECT_LT(sound.Size(), Samples(0.5)) << "silence at the end is cut off";
}

TEST_F(Effect, NothingRingsOnAfterItsEnd) {
  EXPECT_GT(Render("sing pip a4 da for 90").Size(), Samples(1));
  Stereo sound = Render("sing pip a4 da for 90\nend 220");
  EXPECT_LE(sound.Size(), Samples(0.22));
  // The end must cut the ringing, not the sound right after the 90 milliseconds sung.
  EXPECT_GT(sound.Size(), Samples(0.2));
}

TEST_F(Effect, AFaultIsToldWithItsLine) {
  for (const char* fault : {"bell h5", "spoon d5", "drum wood at", "drum wood at x", "sweep 400", "room 1",
                            "drum wood at 7000", "sing nobody d4"})
    try {
      Render("drum wood\n" + std::string(fault));
      ADD_FAILURE() << "nobody noticed " << fault;
    } catch (const std::exception& error) {
      EXPECT_THAT(error.what(), testing::StartsWith(file_ + ":2: "));
    }
}

}  // namespace
}  // namespace sound
