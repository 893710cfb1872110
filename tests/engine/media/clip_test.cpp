#include "engine/media/clip.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <random>
#include <stdexcept>
#include <thread>

#include "engine/media/media_files.h"
#include "engine/objects/background.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

using Samples = std::vector<std::int16_t>;

Samples Read(const Clip& clip, std::int64_t first, std::int64_t frames) {
  Samples samples(std::size_t(frames * clip.Channels()), 99);
  clip.Read(first, samples);
  return samples;
}

std::int64_t LoudestFrame(const Clip& clip) {
  const Samples samples = Read(clip, 0, clip.Frames());
  auto quieter = [](int a, int b) { return std::abs(a) < std::abs(b); };
  return (std::ranges::max_element(samples, quieter) - samples.begin()) / clip.Channels();
}

std::string ErrorOf(const std::string& file, double maxSeconds = 60) {
  try {
    (void)DecodeSound(file, nullptr, Room::ForStrangers(), maxSeconds);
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
    EXPECT_EQ(clip->Channels(), 1) << file;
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
      {"#EXTM3U\n#EXTINF:1,\nother.ogg\n" + ReadMediaFile("melody.ogg"), "no sound or video"},
      {ReadMediaFile("slow.flac"), "longer than"},  // six samples a second, and so for hours
  };
  for (auto& [file, reason] : cases) EXPECT_THAT(ErrorOf(file), testing::HasSubstr(reason));
  EXPECT_EQ(ErrorOf(song), "no error");
  EXPECT_THAT(ErrorOf(song, 2.5), testing::HasSubstr("longer than"));
  EXPECT_THAT(ErrorOf(ReadMediaFile("slow.flac"), 1e9), testing::HasSubstr("no room"));
}

TEST(DecodeSound, KnowsWhatBreaksOffWithoutDecodingIt) {
  std::string wave = "RIFF" + std::string("\x40\0\0\0", 4) + "WAVE";
  wave.resize(0x48);
  for (const std::string& whole : {ReadMediaFile("melody.ogg"), ReadMediaFile("click.mp3"), wave}) {
    EXPECT_FALSE(IsCutOff(whole));
    for (std::size_t part : {1, 3, 5})
      EXPECT_TRUE(IsCutOff(whole.substr(0, whole.size() * part / 8))) << part;
  }
  for (const char* none : {"", "[1, 2", "la la"}) EXPECT_FALSE(IsCutOff(none)) << none;
}

static std::string Bytes(std::uint32_t number) { return {reinterpret_cast<char*>(&number), 4}; }
static std::string HeadOfWave(std::uint32_t seconds) {  // 8,000 samples a second, a byte each
  return "RIFF" + Bytes(36 + seconds * 8000) + "WAVEfmt " + Bytes(16) + Bytes(1 << 16 | 1) + Bytes(8000) +
         Bytes(8000) + Bytes(8 << 16 | 1) + "data" + Bytes(seconds * 8000);
}

TEST(DecodeSoundFile, TellsWhyItRefusesOne) {
  ScratchFolder folder;
  const auto outcome = [&](const std::string& bytes, std::size_t size) -> std::string {
    WriteFile(folder / "own", bytes);
    std::filesystem::resize_file(folder / "own", size);
    try {
      return fmt::format("{:.0f} s", DecodeSoundFile(folder / "own")->Length());
    } catch (const SoundTooLong&) {
      return "too long";
    } catch (const SoundCutOff&) {
      return "cut off";
    } catch (const std::runtime_error&) {
      return "no sound";
    }
  };
  const std::string ogg = ReadMediaFile("melody.ogg"), mp3 = ReadMediaFile("click.mp3");
  const std::string wave = HeadOfWave(10), longWave = HeadOfWave(3600);
  EXPECT_EQ(outcome(mp3, mp3.size()), "3 s");
  EXPECT_EQ(outcome(wave, 44 + 80'000), "10 s");
  EXPECT_EQ(outcome(longWave, 44 + 28'800'000), "too long");
  EXPECT_EQ(outcome(wave, 44 + 20'000), "cut off");
  EXPECT_EQ(outcome(ogg, ogg.size() / 2), "cut off");
  EXPECT_EQ(outcome(mp3, mp3.size() / 2), "cut off");
  EXPECT_EQ(outcome("la la", 5), "no sound");
  EXPECT_EQ(outcome("", 0), "no sound");
}

// Long enough to stay packed. Whoever reads it, in whatever order, hears what a player hears from the
// beginning.
TEST(LongSound, IsTheSameWhereverItIsRead) {
  const ClipPtr clip = DecodeSound(ReadMediaFile("melody.ogg"));
  const std::int64_t frames = clip->Frames();
  ASSERT_GT(frames, 11 * Clip::rate);  // shorter ones lie there whole
  Samples whole;
  for (std::int64_t at = 0; at < frames; at += 512)
    std::ranges::copy(Read(*clip, at, std::min<std::int64_t>(512, frames - at)), std::back_inserter(whole));
  EXPECT_GT(std::ranges::max(whole), 5000);

  auto readAnywhere = [&](unsigned seed) {
    std::mt19937 random(seed);
    for (int i = 0; i < 300; ++i) {
      const std::int64_t at = random() % frames, count = std::min<std::int64_t>(random() % 9000, frames - at);
      const Samples part = Read(*clip, at, count);
      ASSERT_TRUE(std::ranges::equal(part, std::span(whole).subspan(std::size_t(2 * at), part.size()))) << at;
    }
  };
  std::vector<std::thread> players;
  for (unsigned seed : {1, 2, 3}) players.emplace_back(readAnywhere, seed);
  for (std::int64_t at = 0; at < frames; at += 10'000) clip->Expect(at);
  for (auto& player : players) player.join();
  Workers::Finish();

  Samples around = Read(*clip, -100, frames + 200);
  EXPECT_EQ(std::ranges::count(std::span(around).first(200), 0), 200);
  EXPECT_EQ(std::ranges::count(std::span(around).last(200), 0), 200);
  EXPECT_TRUE(std::ranges::equal(std::span(around).subspan(200, whole.size()), whole));
}

TEST(LongSound, IsSilentWhereItIsDamagedAndOnTimeAfterwards) {
  std::string file = ReadMediaFile("melody.ogg");
  const ClipPtr sound = DecodeSound(file);
  file.replace(file.size() / 2, 5000, 5000, '?');
  LogCapture log;
  const ClipPtr damaged = DecodeSound(file);
  ASSERT_EQ(damaged->Frames(), sound->Frames());
  const auto second = [](const Clip& clip, int number) {
    return Read(clip, number * Clip::rate, Clip::rate);
  };
  for (int intact : {0, 1, 2, 10, 11}) EXPECT_EQ(second(*damaged, intact), second(*sound, intact)) << intact;
  EXPECT_EQ(second(*damaged, 6), Samples(2 * Clip::rate));
  EXPECT_EQ(log.lines.size(), 1u);
  EXPECT_TRUE(log.Has("damaged"));
}
