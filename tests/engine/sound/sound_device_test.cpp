/*
 * Checks the sound device against SDL drivers chosen through environment variables, and the clock
 * that turns its irregular calls into an even time. The disk driver writes what would have been
 * played into a file, which shows whether tracks start together and on time. Other drivers and
 * paths make opening fail, to check that time can go on without a device and that opening is tried
 * again. DeviceClock is tested alone with made-up calls, so those tests do not depend on real
 * time.
 */
#include "engine/sound/sound_device.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "engine/objects/log.h"
#include "engine/sound/studio.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

void Sleep(double seconds) { std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); }

// What a real device would have played: the "disk" driver writes it into a file.
std::vector<float> PlayedByDevice(const std::function<void()>& play) {
  const ScratchFolder home;
  const auto file = home / "played.raw";
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  // The variables must be set before this opens a device, and the device must be closed again by
  // the time it returns, so that the file is complete when read.
  play();
  std::ifstream in(file, std::ios::binary);
  std::vector<float> left;
  for (float pair[2]; in.read(reinterpret_cast<char*>(pair), sizeof pair);) left.push_back(pair[0]);
  return left;
}

}  // namespace

TEST(SoundDevice, PlaysTracksTogetherAndOnTime) {
  double started = 0, reached = 0;
  std::vector<float> left = PlayedByDevice([&] {
    Studio studio;
    AudioSource& band = studio.Add(Clicks(5, {0.1, 0.3}));
    AudioSource& voices = studio.Add(Clicks(5, {0.1, 0.3}));
    SoundDevice device(studio.mixer);
    // The delay is long, so that a busy machine which lets a frame wait does not spoil it.
    for (int frame = 0; frame < 11 || reached < 1; ++frame) {
      studio.mixer.BeginFrame();
      if (frame == 10)
        for (AudioSource* track : {&band, &voices}) {
          track->HeardAfter(0.5);
          track->Play();
          started = studio.mixer.Now();
          // Lets real time pass between the two starts. They still have to coincide, because both
          // belong to the same frame.
          Sleep(0.005);
        }
      reached = band.Time();
      studio.mixer.EndFrame();
      device.Frame(0.01f);
      Sleep(0.01);
    }
  });
  const std::vector<long> clicks = FindClicks(left, 0.8f);
  ASSERT_EQ(clicks.size(), 2u);
  // The clicks are 0.2 s apart, at 48000 samples a second.
  EXPECT_EQ(clicks[1] - clicks[0], 9600);
  // The file begins with some blocks of silence, written before the device first asked for sound.
  const double late = double(clicks[0]) / Clip::rate - (started + 0.1 + 0.5 - 0.02);
  // The leading silence is a whole number of blocks of 512 samples, so only what is left after
  // taking out whole blocks counts; 1e-4 s is about five samples.
  EXPECT_NEAR(std::remainder(late, 512.0 / Clip::rate), 0, 1e-4) << late;
}

TEST(SoundDevice, WithoutOneTimeStillPasses) {
  setenv("SDL_AUDIODRIVER", "none such", 1);
  LogCapture log;
  Studio studio;
  AudioSource& song = studio.Add(Clicks(5, {}));
  SoundDevice device(studio.mixer);
  EXPECT_TRUE(log.Has("no sound device"));
  for (int frame = 0; frame < 60; ++frame) {
    studio.mixer.BeginFrame();
    // Called in each frame on purpose: a source that already plays must not start over.
    song.Play();
    studio.mixer.EndFrame();
    device.Frame(1 / 60.0f);
    // With no device asking for sound, the mixer's time has to be moved on by hand.
    if (!studio.mixer.Output().HasDevice()) studio.mixer.Advance(1 / 60.0);
  }
  // The position is that of the last frame's beginning, when 59 of the 60 steps had been made.
  EXPECT_NEAR(song.Time(), 59 / 60.0, 1e-3);
}

TEST(SoundDevice, IsTriedAgainUntilItOpens) {
  const ScratchFolder home;
  setenv("SDL_AUDIODRIVER", "disk", 1);
  // The folder does not exist yet, so the driver cannot create its file.
  setenv("SDL_DISKAUDIOFILE", (home / "busy/played.raw").c_str(), 1);
  LogCapture log;
  Studio studio;
  int changes = 0;
  AudioSource& host = studio.Add(Clicks(1, {}));
  studio.mixer.outputChanged.Add(host, [&] { ++changes; });
  SoundDevice device(studio.mixer);
  for (int second = 0; second < 3; ++second) device.Frame(1);
  EXPECT_FALSE(studio.mixer.Output().HasDevice());
  EXPECT_EQ(changes, 1);
  // The failed retries neither log again nor tell the listeners again.
  EXPECT_EQ(log.lines.size(), 1u);

  std::filesystem::create_directory(home / "busy");
  device.Frame(1);
  EXPECT_TRUE(studio.mixer.Output().HasDevice());
  EXPECT_EQ(changes, 2);
}

// Devices call early and late, some ask for several blocks at once, and their crystals differ from the
// system's.
TEST(DeviceClock, RunsEvenlyThroughRestlessCalls) {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> late(0, 0.002);
  DeviceClock clock;
  // This device runs 0.03 percent fast, which adds up to 0.03 s over the 100 s of the test,
  // fifteen times the error allowed below.
  const double block = 512.0 / Clip::rate, crystal = 1.0003;
  double shown = 0, worst = 0, worstStep = 0;
  int next = 0;
  for (int frame = 1; frame < 6000; ++frame) {
    const double now = frame / 60.0;
    // Delivers the calls due by this frame, one or two as a rule, since a block lasts 10.7 ms and
    // a frame 16.7 ms. Each comes up to 2 ms late.
    for (double call; (call = next * block / crystal + late(random)) <= now; ++next)
      clock.Served(call, next * block, block);
    const double time = clock.At(now), step = time - shown;
    shown = time;
    if (frame < 300) continue;  // until it has learnt the rhythm
    // The right answer is the device's own time, not the system's.
    worst = std::max(worst, std::abs(time - now * crystal));
    worstStep = std::max(worstStep, std::abs(step - 1 / 60.0));
  }
  EXPECT_LT(worst, 0.002);
  EXPECT_LT(worstStep, 0.0003);
}

TEST(DeviceClock, StandsStillWhileTheDeviceStallsAndNeverGoesBack) {
  DeviceClock clock;
  double served = 0, shown = 0;
  // Steps through the time in hundredths of a second, with or without a call for a block of that
  // length, and checks at each step that the clock has not gone back.
  auto run = [&](double from, double to, bool calls) {
    for (double now = from; now < to; now += 0.01) {
      if (calls) clock.Served(now, served, 0.01), served += 0.01;
      const double time = clock.At(now);
      EXPECT_GE(time, shown);
      shown = time;
    }
  };
  run(100, 101, true);
  EXPECT_NEAR(shown, served, 0.011);
  run(101, 103, false);
  // Two seconds went by without a call, but the clock may run only about 0.05 s past what was
  // served.
  EXPECT_NEAR(shown, served, 0.051);
  run(103, 104, true);
  // The clock follows the sound served, about 2 s, and does not make up for the time lost in the
  // stall.
  EXPECT_NEAR(shown, served, 0.011);
}
