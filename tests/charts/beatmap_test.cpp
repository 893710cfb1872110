// Songs of players, from their beatmap to the chart that is played.
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <thread>

#include "charts/beatmap_chart_converter.h"
#include "charts/beatmap_file_parser.h"
#include "engine/media/clip.h"
#include "engine/media/media_files.h"
#include "engine/objects/background.h"
#include "scratch_folder.h"
#include "song.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr const char* tempo = "[TimingPoints]\n0,500,4,2,1,60,1,0\n";

BeatmapFile Parsed(const std::string& text) {
  BeatmapFile file;
  BeatmapFileParser("a beatmap", file, true).ParseText(text);
  return file;
}

BeatmapReader Read(const std::string& text) { return BeatmapReader::Read(Parsed(text), "a beatmap"); }

// Its buttons stay as they are laid out.
BeatmapReader ReadGrid(const std::string& objects) {
  return Read("[Metadata]\nSource:tavrix\n" + std::string(tempo) + "[HitObjects]\n" + objects);
}

std::string FaultOf(const std::string& text) try {
  (void)Read(text);
  return "";
} catch (const std::runtime_error& error) {
  return error.what();
}

class Beatmaps : public SongTest {
 protected:
  Beatmaps() { Workers::atOnce = true; }
  ~Beatmaps() override { Workers::atOnce = false; }

  std::string Write(const std::string& name, const std::string& content) const {
    (void)WriteFile(folder / name, content);
    return (folder / name).string();
  }
  BeatmapChartConverter Converter(const std::string& objects) const {
    return {Write("tune.osu", "osu file format v14\n[General]\nAudioFilename: tune.wav\n" +
                                  std::string(tempo) + "[HitObjects]\n" + objects),
            (home / "out").string()};
  }
  // A second of it is this loud all along.
  static std::string Wave(double seconds, int height) {
    const auto count = std::uint32_t(seconds * Clip::rate);
    auto number = [](std::uint32_t value, int bytes) {
      std::string text;
      for (int i = 0; i < bytes; ++i) text += char(value >> (8 * i));
      return text;
    };
    std::string file = "RIFF" + number(36 + 2 * count, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
                       number(1, 2) + number(Clip::rate, 4) + number(2 * Clip::rate, 4) + number(2, 2) +
                       number(16, 2) + "data" + number(2 * count, 4);
    for (std::uint32_t i = 0; i < count; ++i) file += number(std::uint32_t(i / 50 % 2 ? height : -height), 2);
    return file;
  }

  std::filesystem::path folder = home / "a \"stranger's\" songs";
};

}  // namespace

// ---- reading ----

TEST_F(Beatmaps, AreReadLineByLine) {
  const BeatmapFile file = Parsed(
      "\xEF\xBB\xBFosu file format v14\r\n\r\n[General]\r\nAudioFilename: a tune.mp3\r\nMode: 3\r\n"
      "[Metadata]\r\nTitle:Re:Start\r\nTags:Sea Shanty\r\n[Difficulty]\r\nSliderMultiplier:1.4\r\n"
      "[Events]\r\n//Background\r\n0,0,\"bg.JPG\",0,0\r\nVideo,-20,\"film.mp4\"\r\n2,100,900\r\n"
      "[TimingPoints]\r\n0,500\r\n10,500,4,1,0,100\r\n20,-50,4,1,0,100,0,1\r\nnonsense\r\n"
      "[HitObjects]\r\n1,2,30,12,0,99\r\n5,6,40,128,2,2000:0:0:0:0:\r\n7,8,50,64,0\r\n9,9\r\n");
  EXPECT_EQ(file.FormatVersion, "14");
  EXPECT_EQ(file.AudioFileName, "a tune.mp3");
  EXPECT_EQ(file.Title, "Re");
  EXPECT_THAT(file.Tags, ElementsAre("sea", "shanty"));
  EXPECT_EQ(file.Background + file.Video, "bg.JPGfilm.mp4");
  EXPECT_EQ(file.Breaks.size(), 1u);
  ASSERT_EQ(file.TimingPoints.size(), 3u);
  EXPECT_FALSE(file.TimingPoints[0].uninherited);  // so short a line does not say
  EXPECT_TRUE(file.TimingPoints[1].uninherited);
  EXPECT_TRUE(file.TimingPoints[2].kiai && !file.TimingPoints[2].uninherited);
  ASSERT_EQ(file.HitObjects.size(), 2u);
  EXPECT_EQ(std::get<HitSpinner>(*file.HitObjects[0]).endTime, 99);
  EXPECT_EQ(std::get<HitSlider>(*file.HitObjects[1]).endTime, 2000);
  EXPECT_THAT(file.Summary(), HasSubstr("\nSliderMultiplier: 1.4\nSliderTickRate: 0\nTimingPoints: 3\n"));
}

TEST_F(Beatmaps, SayWhatIsWrongWithThem) {
  const std::pair<std::string, const char*> cases[] = {
      {"[HitObjects]\n1,1,1,1,0", "no tempo"},
      {"[TimingPoints]\n0,-100,4,1,0,100,0,0", "no tempo"},
      {"[TimingPoints]\n0,500,4", "half a timing point"},
      {"[General]\nMode", "a line without a value"},
      {"osu file format\n" + std::string(tempo), "a format without a version"}};
  for (auto& [text, fault] : cases) EXPECT_THAT(FaultOf(text), HasSubstr(fault)) << text;
  EXPECT_THROW(BeatmapReader::Read("nowhere.osu", true), std::runtime_error);
}

TEST_F(Beatmaps, HoldAsLongAsTheySay) {
  const struct {
    const char* object;
    double length;
  } cases[] = {{"9,9,1000,2,0,L|99:9,2,140", 1000},  // two beats there and back
               {"9,9,3000,2,0,L|99:9,2,140", 500},   // at twice the speed
               {"9,9,1000,128,0,1750:0:0:0:0:", 750},
               {"9,9,1000,128,0", 0},
               {"9,9,1000,8,0,400", 0},
               {"9,9,1000,8,0,1400", 400}};
  for (auto& [object, length] : cases) {
    const auto map = Read("[Difficulty]\nSliderMultiplier:1.4\n" + std::string(tempo) +
                          "2000,-50,4,2,1,60,0,0\n[HitObjects]\n" + object);
    ASSERT_TRUE(map.HitObjects[0].Hold()) << object;
    EXPECT_EQ(map.HitObjects[0].Hold()->duration, length) << object;
    EXPECT_EQ(map.HitObjects[0].End() - map.HitObjects[0].Start(), length) << object;
  }
}

TEST_F(Beatmaps, LieOnNineButtons) {
  const auto map = ReadGrid("100,100,0,1,0\n300,200,1000,1,0\n426,200,2000,1,0\n500,380,3000,1,0");
  EXPECT_EQ(map.HitObjects[0].Button(), 103);
  EXPECT_EQ(map.HitObjects[1].Button(), 101);
  EXPECT_EQ(map.HitObjects[2].Button(), 101);
  EXPECT_EQ(map.HitObjects[3].Button(), 99);

  const auto quick = ReadGrid("9,9,0,1,0\n9,9,100,1,0\n9,9,200,1,0");
  EXPECT_EQ(quick.HitObjects[0].Button(), quick.HitObjects[1].Button());
  EXPECT_NE(quick.HitObjects[1].Button(), quick.HitObjects[2].Button());
  EXPECT_EQ(ReadGrid("").HitObjects.size(), 1u);  // never without a note
}

// Inherited points have no tempo, and objects may come before the first point.
TEST_F(Beatmaps, KeepATempoThatSongsCanHave) {
  EXPECT_EQ(Read("[TimingPoints]\n500,-100,4,1,0,9,0,0\n600,400,4,1,0,9,1,0\n700,-50,4,1,0,9,0,0\n"
                 "[HitObjects]\n1,1,0,1,0\n1,1,10,1,0\n1,1,20,1,0\n1,1,30,1,0\n")
                .BPM,
            400);
}

// ---- the chart ----

TEST_F(Beatmaps, BecomeChartsThatArePlayed) {
  auto converter = Converter("100,100,1234,1,0\n512,0,2000,1,0\n9,9,3000,8,0,3500");
  ASSERT_TRUE(converter.Convert("My Song", "Tune", false, 100, {.player2 = "a b"}));
  const std::string text = ReadFile(home / "out/tune.json").value_or("");
  EXPECT_THAT(text, HasSubstr(R"({"song":{"song":"MySong","player1":"bf","player2":"ab","needsVoices":false,)"
                              R"("sectionLengths":[],"sections":4,"notes":[{"lengthInSteps":16,"bpm":120,)"));
  EXPECT_THAT(text, HasSubstr(R"("sectionNotes":[[1234,2,0]])"));

  const auto back = ChartSong::LoadAsync((home / "out/tune.json").string());
  world.Frame(0.02f);
  ASSERT_EQ(back.Result().sections.size(), 5u);
  EXPECT_EQ(back.Result().song, "MySong");
  EXPECT_EQ(back.Result().sections[4].sectionNotes.entries[0].length, 500);

  LevelData& chart = Make<LevelData>();
  ASSERT_TRUE(chart.Init(MakeText(text)));
  EXPECT_EQ(chart.bpm, 120);
  EXPECT_THAT(Each(chart.boxes, &BoxBaseData::start_time), ElementsAre(1.234f, 2, 3));
}

TEST_F(Beatmaps, HaveALaneForWhatLiesBeyondAllNumbers) {
  auto converter = Converter(std::string(60, '4') + ",9,1234,1,0");
  ASSERT_TRUE(converter.Convert("Far", "far", false, 100, {}));
  EXPECT_THAT(ReadFile(home / "out/far.json").value_or(""), HasSubstr(R"("sectionNotes":[[1234,0,0]])"));
}

TEST_F(Beatmaps, AreNotConvertedWhereThatWouldDoHarm) {
  auto converter = Converter("9,9,0,1,0");
  for (const char* id : {"../tune", "a/b", ".."})
    EXPECT_FALSE(converter.Convert("A", id, false, 100, {})) << id;
  EXPECT_FALSE(std::filesystem::exists(home / "out"));
  EXPECT_THROW(converter.Convert("A", "", false, 100, {}), std::invalid_argument);

  for (int i = 0; i < 2; ++i)  // within the same second
    EXPECT_TRUE(Converter("9,9,0,1,0").Convert("A", "tune", false, 100, {.ownFolder = true}));
  const std::filesystem::directory_iterator folders(home / "out");
  EXPECT_EQ(std::distance(begin(folders), end(folders)), 2);

  (void)WriteFile(home / "out/tune.json/in the way", "");
  EXPECT_FALSE(Converter("9,9,0,1,0").Convert("A", "tune", false, 100, {}));
  EXPECT_TRUE(log.Has("Error while converting Tune : "));
}

// ---- its sounds ----

TEST_F(Beatmaps, BringTheirHitSounds) {
  Write("tune.wav", Wave(4, 3000));
  Write("soft-hitclap.wav", Wave(0.2, 20000));
  auto converter = Converter("9,9,1000,1,8\n9,9,3000,1,8\n9,9,60000,1,8");  // the last one is never heard
  ASSERT_TRUE(converter.Convert("A", "tune", true, 100, {})) << log.lines.back();
  const ClipPtr voices = DecodeSound(ReadFile(home / "out/music/Tune_Voices.ogg").value_or(""));
  EXPECT_NEAR(voices->Length(), 4, 0.1);
  std::vector<std::int16_t> samples(std::size_t(voices->Frames() * voices->Channels()));
  voices->Read(0, samples);
  auto loudest = [&](double from, double to) {
    const double rate = double(Clip::rate) * voices->Channels();
    const auto part = std::span(samples).subspan(std::size_t(from * rate), std::size_t((to - from) * rate));
    return std::ranges::max(part);
  };
  EXPECT_GT(loudest(1, 1.1), 10 * loudest(0.1, 0.9));
  EXPECT_GT(loudest(3, 3.1), 10 * loudest(1.5, 2.9));

  // An empty file, a list of other files that poses as a sound, and one that has a sound behind it.
  Write("soft-hitclap.wav", "");
  EXPECT_TRUE(Converter("9,9,1000,1,8").Convert("A", "silent", true, 100, {}));
  const std::string list = "#EXTM3U\n#EXTINF:1,\n" + (folder / "tune.wav").string() + "\n";
  for (const std::string& behind : {std::string(), ReadMediaFile("melody.ogg")}) {
    Write("soft-hitclap.wav", list + behind);
    EXPECT_TRUE(Converter("9,9,1000,1,8").Convert("A", "silent", true, 100, {}));
    EXPECT_FALSE(std::filesystem::exists(home / "out/music/Silent_Voices.ogg"));
    std::filesystem::remove(home / "voices.ogg");
    EXPECT_NE(AudioTranscoder::MixTracks((folder / "tune.wav").string(),
                                         {{1000, (folder / "soft-hitclap.wav").string()}},
                                         (home / "voices.ogg").string(), folder.string(), 100),
              "");
  }
}

// Mixing may take as long as the player wants to be gone.
TEST(AudioTranscoder, EndsWithTheGame) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  ScratchFolder programs;
  ASSERT_TRUE(WriteFile(programs / "ffmpeg", "#!/bin/sh\nexec sleep 60\n"));
  std::filesystem::permissions(programs / "ffmpeg", std::filesystem::perms::owner_all);
  const auto leave = [&] {
    setenv("PATH", ((programs / "").string() + ":" + std::getenv("PATH")).c_str(), 1);
    (void)InBackground([] { return AudioTranscoder::NormalizeTrack("tune.ogg", 100); });
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    std::exit(0);
  };
  const auto begun = std::chrono::steady_clock::now();
  EXPECT_EXIT(leave(), testing::ExitedWithCode(0), "");
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(30));
}
