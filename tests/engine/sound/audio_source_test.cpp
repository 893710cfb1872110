/*
 * Checks to the sample when sounds are heard, by playing clips of clicks through a studio without
 * a device. Studio.Frame makes changes inside one frame of the given length, Studio.Run lets
 * further time pass, and what the mixer gives out gathers in heard, where FindClicks returns the
 * sample indexes of the clicks. Expected moments are counted from the song's position plus the
 * delay set by HeardAfter, less the latency of the output. Other tests compare whole waves, or
 * load clips by name from asset roots, which they must reset at the end because the roots are
 * shared.
 */
#include "engine/sound/audio_source.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/prepare.h"
#include "engine/media/media_files.h"
#include "engine/objects/log.h"
#include "engine/objects/routine_runner.h"
#include "engine/sound/studio.h"
#include "scratch_folder.h"

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr double heardAfter = 0.225;

}  // namespace

// The promise the game stands on: what the chart writes at second s is heard when the song has reached
// s + heardAfter, whatever the frame rate and whatever the latency of the device.
TEST(AudioSource, ANoteIsHeardAtItsMoment) {
  // At 7 frames a second a frame lasts 0.14 s, so a start rounded to frames would miss by
  // thousands of samples.
  for (double rate : {30.0, 60.0, 144.0, 240.0, 7.0})
    for (double latency : {0.0, 0.02, 0.035}) {
      Studio studio;
      studio.mixer.SetOutput({"", latency});
      AudioSource& song = studio.Add(Clicks(3, {0, 0.5, 1.25}));
      song.HeardAfter(heardAfter);
      studio.Run(1, rate);
      // Taken from the samples given out, because whole frames need not add up to exactly one
      // second.
      const double started = double(studio.heard.size()) / Clip::rate;
      studio.Frame(1 / rate, [&] { song.Play(); });
      studio.Run(2, rate);

      std::vector<long> expected;
      // With a latency of 0.02, the note at 0.5 has to leave the mixer 0.5 + 0.225 - 0.02 = 0.705
      // s after the start, which is 33840 samples.
      for (double note : {0.0, 0.5, 1.25})
        expected.push_back(std::lround((started + note + heardAfter - latency) * Clip::rate));
      EXPECT_EQ(FindClicks(studio.heard), expected) << rate << " frames a second, latency " << latency;
    }
}

TEST(AudioSource, TracksThatAreHandledInOneFrameStayTogetherToTheSample) {
  Studio studio;
  // The clicks are spread over the changes below: one before the pause, one after it, one after
  // the seek and the rest at the higher speed.
  AudioSource& band = studio.Add(Clicks(20, {1, 2.5, 6, 6.5, 7, 8, 9}));
  AudioSource& voices = studio.Add(Clicks(20, {1, 2.5, 6, 6.5, 7, 8, 9}));
  // Both tracks get the change within one frame, which is the condition for staying together.
  auto both = [&](auto act) {
    studio.Frame(0.013, [&] {
      act(band);
      act(voices);
    });
  };
  both([](AudioSource& track) { track.HeardAfter(heardAfter), track.Play(); });
  studio.Run(1.5, 144);
  both([](AudioSource& track) { track.Pause(); });
  studio.Run(0.5);
  both([](AudioSource& track) { track.Play(); });
  studio.Run(1.5, 50);
  both([](AudioSource& track) { track.SetTime(5.9); });
  studio.Run(0.7);
  both([](AudioSource& track) { track.SetPitch(1.5); });
  studio.Run(3, 75);

  // Compared exactly, since the same steps from the same frame times must give the same number.
  EXPECT_EQ(band.Time(), voices.Time());
  const std::vector<long> clicks = FindClicks(studio.heard, 0.8f);  // only two at once are that loud
  EXPECT_GE(clicks.size(), 6u);
}

TEST(AudioSource, SeeksPausesAndSpeedMoveTheSoundWithThePosition) {
  Studio studio;
  AudioSource& song = studio.Add(Clicks(20, {0.4, 5.5, 6.5, 7.5}));
  song.HeardAfter(heardAfter);
  studio.Frame(0.1, [&] { song.Play(); });
  studio.Run(0.9);                                // the first click falls at 0.4 + 0.225
  studio.Frame(0.1, [&] { song.SetTime(5.6); });  // at 1 s: the ear goes on from 5.375
  studio.Run(0.4);
  EXPECT_NEAR(song.Time(), 6.1 - 1 / 60.0, 1e-4);  // as of this frame's beginning
  studio.Frame(0.1, [&] { song.Pause(); });        // at 1.5 s and 6.1
  studio.Run(0.4);
  EXPECT_NEAR(song.Time(), 6.1, 1e-4);
  studio.Frame(0.1, [&] { song.Play(); });  // at 2 s; 6.5 is heard when the position is 6.725
  studio.Run(0.9);
  studio.Frame(0.1, [&] { song.SetPitch(2); });  // at 3 s and 7.1; 7.5 is heard at 7.725
  studio.Run(0.9);
  auto sample = [](double seconds) { return std::lround(seconds * Clip::rate); };
  // In turn: 0.4 + 0.225; 1 + (5.5 - 5.375); 2 + (6.725 - 6.1); and 3 + (7.725 - 7.1) / 2. The
  // delay is counted in seconds of the song, so at double speed it passes in half the time.
  EXPECT_THAT(FindClicks(studio.heard),
              ElementsAre(sample(0.625), sample(1.125), sample(2.625), sample(3 + 0.625 / 2)));
}

TEST(AudioSource, LoopsRepeatTheirRangeWithoutAGap) {
  for (double delay : {0.0, heardAfter}) {
    Studio studio;
    AudioSource& source = studio.Add(Clicks(3, {0.25, 1.5}));
    source.HeardAfter(delay);
    // Play begins at 0, before the range, and runs into it. From 1.75 it jumps back to 1, so the
    // click at 1.5 returns every 0.75 s while the one at 0.25 is heard once.
    source.SetLoop(true, 1, 1.75);
    studio.Frame(0.1, [&] { source.Play(); });
    // Four seconds in all, just enough for the last click, which with the delay falls at 3.75 +
    // 0.225 = 3.975.
    studio.Run(3.9);
    auto sample = [&](double seconds) { return std::lround((seconds + delay) * Clip::rate); };
    EXPECT_THAT(FindClicks(studio.heard),
                ElementsAre(sample(0.25), sample(1.5), sample(2.25), sample(3), sample(3.75)));
    EXPECT_TRUE(source.IsPlaying());
    // The position is that of the last frame's beginning: 2.983 s past the loop's start is three
    // rounds of 0.75 and 0.733 more, so 1.733.
    EXPECT_NEAR(source.Time(), 1 + std::fmod(4 - 1 / 60.0 - 1, 0.75), 1e-4);
  }
}

TEST(AudioSource, EndsWhereItsClipEndsOrWhenItWasTold) {
  Studio studio;
  AudioSource& source = studio.Add(Clicks(1, {0.5, 0.7}));
  // The end lies between the two clicks, so only the first is heard.
  studio.Frame(0.1, [&] { source.Play(), source.EndAt(0.6); });
  studio.Run(0.9);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(FindClicks(studio.heard).size(), 1u);
  // The earlier end no longer counts: both clicks sound this time, which makes three in all.
  studio.Frame(0.1, [&] { source.SetTime(0), source.Play(); });
  studio.Run(1.4);
  EXPECT_FALSE(source.IsPlaying());
  studio.Frame(0.1, [&] { source.Pause(); });
  EXPECT_DOUBLE_EQ(source.Time(), 1);  // held, not back at 0
  EXPECT_EQ(FindClicks(studio.heard).size(), 3u);
  // Playing a clip that has reached its end starts it from the beginning.
  studio.Frame(0.1, [&] { source.Play(); });
  EXPECT_DOUBLE_EQ(source.Time(), 0);
}

// A song is decoded while it plays. Its double, which lies in memory whole, takes away all that is heard of
// it, unless the two are ever a sample apart.
TEST(AudioSource, ALongClipPlaysLikeOneThatIsDecodedWhole) {
  const ClipPtr song = DecodeSound(ReadMediaFile("melody.ogg"));
  std::vector<std::int16_t> samples(std::size_t(song->Frames() * song->Channels()));
  song->Read(0, samples);
  Studio studio;
  AudioSource& band = studio.Add(song);
  AudioSource& silencer = studio.Add(std::make_shared<Clip>(samples, song->Channels()));
  using Change = std::function<void(AudioSource&)>;
  // Each change meets the streamed clip at another weak spot: a start, a far seek, a pause,
  // another speed, and loops over a part and over the whole.
  const Change changes[] = {[](auto& source) { source.HeardAfter(heardAfter), source.Play(); },
                            [](auto& source) { source.SetTime(9.7); },
                            [](auto& source) { source.Pause(); },
                            [](auto& source) { source.SetPitch(1.3f), source.Play(); },
                            [](auto& source) { source.SetPitch(1), source.SetLoop(true, 2.1, 3.3); },
                            [](auto& source) { source.SetLoop(true), source.SetTime(12); }};
  // A negative volume turns the wave over, so equal samples cancel to silence. The second pass
  // adds the two instead and proves that there was something to cancel.
  for (float doubled : {-1, 1}) {
    studio.heard.clear();
    for (auto& change : changes) {
      studio.Frame(0.013, [&] {
        band.SetVolume(0.5f), silencer.SetVolume(0.5f * doubled);
        change(band), change(silencer);
      });
      studio.Run(1.6);
    }
    EXPECT_EQ(std::ranges::max(studio.heard) > 0.1f, doubled > 0);
  }
}

// A steady tone shows every jump in the wave: no step may be larger than the tone's own steepest one.
TEST(AudioSource, NothingClicks) {
  std::vector<std::int16_t> tone;
  for (int i = 0; i < 10 * Clip::rate; ++i)
    tone.push_back(std::int16_t(16000 * std::sin(2 * M_PI * 200 * i / Clip::rate)));
  Studio studio;
  AudioSource& source = studio.Add(std::make_shared<Clip>(tone));
  source.HeardAfter(0.1);
  studio.Frame(0.02, [&] { source.Play(); });
  studio.Run(0.5);
  // The order matters, as each change starts from the state the last one left: the end set after
  // Play falls 0.1 s later, within the run that follows, so the next Play has to start a stopped
  // source.
  const std::function<void()> changes[] = {[&] { source.SetVolume(0.2f); },
                                           [&] { source.SetVolume(1); },
                                           [&] { source.SetTime(3.001); },
                                           [&] { source.SetPitch(1.1f); },
                                           [&] { source.SetPitch(0.5f); },
                                           [&] { source.Pause(); },
                                           [&] { source.Play(), source.EndAt(studio.mixer.Now() + 0.1); },
                                           [&] { source.Play(); },
                                           [&] { source.SetPitch(1); },
                                           [&] { source.Owner().SetActive(false); }};
  for (auto& change : changes) {
    studio.Frame(0.02, change);
    studio.Run(0.41);
  }
  float steepest = 0;
  for (std::size_t i = 1; i < studio.heard.size(); ++i)
    steepest = std::max(steepest, std::abs(studio.heard[i] - studio.heard[i - 1]));
  // At speed 1.1 the tone's own step grows to 0.014, still below the limit, while a wave cut off
  // at its peak would jump by almost 0.5.
  EXPECT_LT(steepest, 0.02f);  // the tone itself: 0.013
}

// The device goes on asking for sound while a frame is being worked out.
TEST(AudioSource, AnUndelayedSoundStartsWithItsFirstSample) {
  Studio studio;
  AudioSource& effect = studio.Add(Clicks(0.2, {0, 0.1}));
  std::vector<float> meanwhile(2 * 512);
  studio.Frame(0.15, [&] {
    effect.Play();
    // Stands for a device that asks in the middle of the frame. Had the sound already begun here,
    // its first click would have gone into this buffer and be missing from heard.
    studio.mixer.Mix(meanwhile.data(), 512);
  });
  EXPECT_THAT(FindClicks(studio.heard), ElementsAre(0, 4800));
}

TEST(AudioSource, AGroupIsTurnedDownTogether) {
  Studio studio;
  AudioSource& source = studio.Add(Clicks(2, {0.5, 1.5}));
  SetField(ClassOf<AudioSource>(), &source, "group", std::string("Music"));
  studio.Frame(0.1, [&] { source.Play(); });
  studio.Run(0.9);
  studio.mixer.SetLevel("Music", -80);
  studio.Run(1);
  // The threshold is far below a normal click, so even a faint remainder of the second one would
  // be counted.
  EXPECT_EQ(FindClicks(studio.heard, 0.001f).size(), 1u);
}

TEST(AudioSource, AnotherDeviceChangesNothingForTheEar) {
  Studio studio;
  int told = 0;
  studio.mixer.outputChanged.Add(studio.world.ActiveScene(), [&] { ++told; });
  AudioSource& song = studio.Add(Clicks(3, {0.5, 1.5}));
  song.HeardAfter(heardAfter);
  studio.Frame(0.1, [&] { song.Play(); });
  studio.Run(0.9);
  studio.Frame(0.1, [&] { studio.mixer.SetOutput({"", 0.035}); });
  studio.Run(1.4);
  EXPECT_EQ(told, 1);
  // The second click leaves the mixer 0.035 s sooner to make up for the new latency, so it still
  // reaches the ear at 1.725.
  EXPECT_THAT(FindClicks(studio.heard),
              ElementsAre(std::lround(0.725 * Clip::rate), std::lround((1.725 - 0.035) * Clip::rate)));
}

TEST(AudioSource, ItsClipIsFoundByName) {
  Assets::AddRoot("tests/engine/media/files");
  EXPECT_EQ(Assets::Load<Clip>("click")->name, "click");
  LogCapture log;
  EXPECT_FALSE(Assets::Load<Clip>("small"));
  EXPECT_TRUE(log.Has("@small"));
  Assets::Reset();
}

TEST(AudioSource, SoundsOfATemplateAreDecodedBesideTheGame) {
  ScratchFolder home;
  std::ofstream(home / "stage.json")
      << R"({"music": "@click", "voice": "@click", "look": "@small", "gone": "@gone"})";
  std::ofstream(home / "noise.mp3") << "no sound";
  std::ofstream(home / "broken.json") << R"({"music": "@noise"})";
  Assets::AddRoot("tests/engine/media/files");
  Assets::AddRoot(home);
  Studio studio;
  // Has no clip; it only hosts the routine.
  AudioSource& screen = studio.Add(nullptr);
  for (const char* stage : {"stage", "broken", "none"}) {
    // The handle turns false when the routine ends, so the loop below also proves that a broken
    // sound, a missing one and a missing template do not keep it waiting forever.
    const RoutineHandle decoding = screen.Run(Prepare({stage}));
    while (decoding) studio.world.Frame(0.01f);
  }
  EXPECT_TRUE(Assets::IsLoaded("click", typeid(Clip)));
  LogCapture log;
  // Preparing has already met this file, yet asking for it still has to fail with a message.
  EXPECT_FALSE(Assets::Load<Clip>("noise"));
  EXPECT_TRUE(log.Has("@noise"));
  Assets::Reset();
}
