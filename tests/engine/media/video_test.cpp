#include "engine/media/video.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <stdexcept>

#include "engine/media/media_files.h"

using namespace engine;

namespace {

std::shared_ptr<std::string> Share(std::string file) {
  return std::make_shared<std::string>(std::move(file));
}

std::string ErrorOf(std::string file, int maxSide = 4096) {
  try {
    Video::Picture picture;
    for (Video video(Share(std::move(file)), maxSide); video.Next(picture);) {}
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "no error";
}

}  // namespace

TEST(Video, GivesTheAnimatedPicturesOfAGifWithTheirTimesAndHoles) {
  Video video(Share(ReadMediaFile("squares.gif")));
  EXPECT_NEAR(video.Length(), 0.6, 1e-6);
  const struct {
    double time, duration;
    int red, green, blue, alpha;  // of the lower left corner
  } pictures[] = {{0, 0.1, 255, 0, 0, 255}, {0.1, 0.2, 0, 0, 0, 0}, {0.3, 0.3, 0, 0, 0, 0}};
  Video::Picture picture;
  for (auto& expected : pictures) {
    ASSERT_TRUE(video.Next(picture));
    EXPECT_NEAR(picture.time, expected.time, 1e-6);
    EXPECT_NEAR(picture.duration, expected.duration, 1e-6);
    const std::uint8_t* corner = picture.bitmap.At(0, 5);
    EXPECT_EQ(corner[3], expected.alpha);
    if (expected.alpha) EXPECT_EQ(corner[0], expected.red);
  }
  EXPECT_FALSE(video.Next(picture));
}

TEST(Video, SeeksToThePictureShownAtThatTime) {
  Video video(Share(ReadMediaFile("red-blue.webm")));  // one second red, one second blue, ten pictures each
  Video::Picture picture;
  for (double time : {1.55, 0.25, 0.0, 1.05}) {
    video.Seek(time);
    ASSERT_TRUE(video.Next(picture));
    EXPECT_NEAR(picture.time, time, 0.06);
    EXPECT_LE(picture.time, time + 1e-6);
    for (int x = 0; x < 34; ++x) EXPECT_GT(picture.bitmap.At(x, 5)[time < 1 ? 0 : 2], 200) << time;
  }
  video.Seek(3);
  EXPECT_FALSE(video.Next(picture));
}

TEST(Video, RefusesWhatIsNoVideoAndSaysWhy) {
  const std::string video = ReadMediaFile("red-blue.webm");
  EXPECT_THAT(ErrorOf(""), testing::HasSubstr("empty"));
  EXPECT_THAT(ErrorOf("ffconcat version 1.0\nfile /etc/passwd\n"), testing::HasSubstr("no sound or video"));
  EXPECT_THAT(ErrorOf(ReadMediaFile("click.ogg")), testing::HasSubstr("no pictures"));
  EXPECT_THAT(ErrorOf(video, 33), testing::HasSubstr("larger than 33 x 33"));
}

// It says that it holds 79 million pictures, which nobody has drawn.
TEST(Video, MakesNoRoomForWhatAFileOnlyNames) {
  const auto peak = [] {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss >> 10;  // MB
  };
  EXPECT_THAT(ErrorOf(ReadMediaFile("red-blue.webm")), "no error");
  const auto before = peak();
  EXPECT_THAT(ErrorOf(ReadMediaFile("forged.mov")), testing::HasSubstr("nothing in it can be seen"));
  EXPECT_LT(peak() - before, 50);
}
