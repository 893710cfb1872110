#include "engine/media/clip.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "engine/media/media_files.h"

using namespace engine;

namespace {

std::int64_t LoudestFrame(const Clip& clip) {
  auto quieter = [](int a, int b) { return std::abs(a) < std::abs(b); };
  auto loudest = std::max_element(clip.samples.begin(), clip.samples.end(), quieter);
  return (loudest - clip.samples.begin()) / clip.channels;
}

std::string ErrorOf(const std::string& file, double maxSeconds = 60) {
  try {
    (void)DecodeSound(file, maxSeconds);
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "no error";
}

}  // namespace

// Both hold one click after 0.1 s, at 44,100 and at 8,000 samples a second.
TEST(DecodeSound, KeepsEveryMomentInItsPlace) {
  for (std::string file : {"click.ogg", "click.mp3"}) {
    ClipPtr clip = DecodeSound(ReadMediaFile(file));
    EXPECT_EQ(clip->channels, 1) << file;
    EXPECT_NEAR(LoudestFrame(*clip), 4800, 1) << file;
  }
  EXPECT_EQ(DecodeSound(ReadMediaFile("click.mp3"))->Frames(), 3 * 48000);
}

TEST(DecodeSound, ReadsTheSoundOfAVideo) {
  EXPECT_NEAR(DecodeSound(ReadMediaFile("red-blue.webm"))->Length(), 2, 0.05);
}

TEST(DecodeSound, RefusesWhatIsNoSoundAndSaysWhy) {
  const std::string song = ReadMediaFile("click.mp3");
  const struct {
    std::string file, reason;
  } cases[] = {
      {"", "empty"},
      {"#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd\n", "no sound or video"},
      {"#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nhttp://localhost/a.ts\n", "no sound or video"},
      {"ffconcat version 1.0\nfile /etc/passwd\n", "no sound or video"},
      {ReadMediaFile("squares.gif"), "holds no sound"},
      {ReadMediaFile("click.ogg").substr(0, 2000), "no sound or video"},
      {song.substr(0, song.size() / 2), "cut off"},
  };
  for (auto& [file, reason] : cases) EXPECT_THAT(ErrorOf(file), testing::HasSubstr(reason));
  EXPECT_EQ(ErrorOf(song), "no error");
  EXPECT_THAT(ErrorOf(song, 2.5), testing::HasSubstr("longer than"));
}
