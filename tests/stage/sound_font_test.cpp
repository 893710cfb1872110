#include "stage/sound_font_data.h"

#include "core/values/setting_controller.h"
#include "song_on_stage.h"
#include "stage/piano_sound_controller.h"

using namespace quorvel;

namespace {
SoundFontData Recording(const std::string& regions) { return {Clicks(1, {}), regions}; }
}  // namespace

TEST(SoundFont, FindsTheNoteThatIsNextToAKey) {
  SoundFontData keys = Recording(R"([{"key": 64}, {"key": 40}, {"key": 52}, {"pitch_keycenter": 48}, {}])");
  EXPECT_EQ(keys.averageKey, 52) << "single keys win over ranges";
  SoundFontData ranges = Recording(R"([{"lokey": 44, "hikey": 46, "pitch_keycenter": 45},
                                   {"lokey": 47, "hikey": 60, "pitch_keycenter": 48}])");
  struct {
    const SoundFontData& voice;
    int key, found;
  } cases[] = {{keys, 52, 52},   {keys, 50, 52},   {keys, 70, 64},
               {ranges, 44, 45}, {ranges, 50, 48}, {ranges, 90, 48}};
  for (auto& [voice, key, found] : cases) EXPECT_EQ(voice.FindItem(key)->EffectiveKey(), found) << key;
  EXPECT_FALSE(Recording("[{}]").FindItem(60));
}

TEST(SoundFont, SingsASongInTheOctaveThatSuitsIt) {
  SoundFontData voice = Recording(R"([{"key": 60}])");
  for (auto& [average, offset] :
       std::map<int, int>{{45, 12}, {40, 12}, {36, 24}, {55, 0}, {71, 0}, {72, -12}}) {
    voice.PrepareForChart(average);
    EXPECT_EQ(voice.offsetKey, offset) << average;
  }
  for (auto& [keysAbove, pitch] : std::map<int, double>{{0, 1},
                                                        {12, 2},
                                                        {13, std::exp2(1 / 12.)},
                                                        {24, 2},
                                                        {-5, std::exp2(-5 / 12.)},
                                                        {-12, 0.5},
                                                        {-24, 0.5}})
    EXPECT_NEAR(PianoSoundController::PitchOf(keysAbove), pitch, 1e-5) << keysAbove;
}

// The note lies at half a second of the recording and clicks ten times a second while it is held. Its places
// may be counted at another rate.
TEST_F(SongOnStage, AVoiceIsHeardForAsLongAsItsNote) {
  SoundFontData voice(Clicks(2, {0.1, 0.45, 0.55, 0.65}),
                      R"([{"key": 60, "offset": 12000, "loop_start": 14400, "loop_end": 16800}])");
  voice.soundSampleRate = 24000;
  Frame(0.01, [&] { PianoSoundController::Instance().PlaySoundFont({.length = 0.3f, .midi = 60}, voice); });
  Frames(1, 200);
  const auto clicks = FindClicks(studio.heard, 0.01f);
  ASSERT_EQ(clicks.size(), 5u) << "three, and two that fade";
  EXPECT_NEAR(double(clicks[0]) / Clip::rate, 0.05, 0.015) << "at once";
  EXPECT_LT(studio.heard[std::size_t(clicks[4])], studio.heard[std::size_t(clicks[1])] / 2);
}

TEST_F(SongOnStage, AHeldNoteWithoutALoopNeverSoundsTheOneBeforeIt) {
  const SoundFontData voice(Clicks(2, {0.1, 0.55}), R"([{"key": 60, "offset": 24000, "end": 28800}])");
  Frame(0.01, [&] { PianoSoundController::Instance().PlaySoundFont({.length = 0.4f, .midi = 60}, voice); });
  Frames(0.4);
  EXPECT_EQ(FindClicks(studio.heard, 0.01f).size(), 4u) << "its own, ten times a second";
}

// A short recording leaves its place to the next note before its own is over.
TEST_F(SongOnStage, ANoteOfAnInstrumentDoesNotEndTheNextOne) {
  auto& piano = PianoSoundController::Instance();
  piano.customInstruments = {Clicks(0.2, {}), Clicks(1, {0.6})};
  Frame(0.01, [&] { piano.PlaySound({.length = 0.5f, .midi = 60}, nullptr, 0); });
  Frames(0.3);
  Frame(0.01, [&] { piano.PlaySound({.length = 1, .midi = 62}, nullptr, 1); });
  Frames(1);
  EXPECT_EQ(FindClicks(studio.heard, 0.01f).size(), 1u);
}

TEST_F(SongOnStage, TheKeysOfThePianoSoundAsLoudAsOneWants) {
  Assets::AddRoot("build/content");
  auto& piano = PianoSoundController::Instance();
  for (float volume : {1.f, 0.5f}) {
    piano.playSound(60, 0.1f, volume);
    const auto source = piano.Owner().InChildren<AudioSource>();
    EXPECT_EQ(source->GetClip()->name, "60");
    EXPECT_FLOAT_EQ(source->Volume(), SettingController::CurrentVolume * volume);
    Frames(0.5);
  }
  Assets::Reset();
}
