/*
 * Plays small media files on a sprite and checks time, pictures and events. Show() builds the
 * screen, opens the file and starts it; Run() then moves world and mixer on together in sixtieths
 * of a second. The tests cover pausing, looping, damaged files, a shortage of memory, getting
 * ready while hidden and changing the file.
 */
#include "engine/motion/video_player.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/media/media_files.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"

using namespace engine;

namespace {

class VideoPlayerTest : public testing::Test {
 protected:
  // The switch is static and outlives the test, so the destructor has to set it back for those
  // that follow.
  VideoPlayerTest() { Workers::atOnce = true; }
  ~VideoPlayerTest() override { Workers::atOnce = false; }

  VideoPlayer& Show(const std::string& name, bool withSound, bool loops = false) {
    Object& screen = Object::Make("screen");
    sprite = screen.Add<Sprite>();
    if (withSound) screen.Add<AudioSource>();
    auto& player = screen.Add<VideoPlayer>(
        [&](VideoPlayer& made) { SetField(ClassOf<VideoPlayer>(), &made, "loop", loops); });
    player.Open(std::make_shared<std::string>(ReadMediaFile(name)));
    player.Play();
    return player;
  }
  void Run(double seconds) {
    for (int i = 0; i < std::lround(seconds * 60); ++i) {
      // The mixer's frame encloses the world's, and the sound then advances by the same sixtieth,
      // so that sound and picture keep one time.
      mixer.BeginFrame();
      world.Frame(1 / 60.0f);
      mixer.EndFrame();
      mixer.Advance(1 / 60.0);
    }
  }

  Mixer mixer;
  World world;
  Ref<Sprite> sprite;
};

}  // namespace

// One second red, one second blue.
TEST_F(VideoPlayerTest, PlaysToTheEndWithAndWithoutSound) {
  for (bool withSound : {false, true}) {
    VideoPlayer& player = Show("red-blue.webm", withSound);
    int starts = 0, ends = 0;
    player.started.Add(player, [&] { ++starts; });
    player.ended.Add(player, [&] { ++ends; });
    Run(1);
    // Has to stop the test when there is no picture, because the next line reads from it.
    ASSERT_TRUE(sprite->picture);
    EXPECT_EQ(sprite->picture->size.x, 34);
    EXPECT_NEAR(player.Time(), 1, 0.1);
    Run(0.5);
    player.Pause();
    // A second passes in the pause, and the time must stay at 1.5 s.
    Run(1);
    EXPECT_NEAR(player.Time(), 1.5, 0.1);
    EXPECT_EQ(ends, 0);
    player.Play();
    Run(1);
    EXPECT_FALSE(player.IsPlaying());
    // Going on after a pause is not a second start.
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(ends, 1);
  }
}

TEST_F(VideoPlayerTest, LoopsAGifWithoutLosingTime) {
  VideoPlayer& player = Show("squares.gif", false, true);  // 0.6 s long
  Run(0.1);
  EXPECT_NEAR(player.Length(), 0.6, 1e-6);
  const double before = player.Time();
  // Six seconds are ten whole rounds of 0.6 s, so the time has to come back to the same spot. A
  // loss at each turn would add up tenfold.
  Run(6);
  EXPECT_NEAR(player.Time(), before, 0.001);
}

TEST_F(VideoPlayerTest, ADamagedVideoIsReportedAndLeavesTheSpriteAsItWas) {
  LogCapture log;
  VideoPlayer& player = Show("click.ogg", false);
  std::string reason;
  player.failed.Add(player, [&](std::string text) { reason = text; });
  Run(0.1);
  EXPECT_EQ(reason, "the file holds no pictures");
  EXPECT_TRUE(log.Has(reason));
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_FALSE(sprite->picture);
}

// Each is 4096 pixels wide and high.
TEST_F(VideoPlayerTest, OfManyHugeFilmsOnlySomeFindRoom) {
  LogCapture log;
  std::vector<Ref<VideoPlayer>> players;
  for (int i = 0; i < 8; ++i) players.push_back(Show("huge.webm", false));
  Run(0.1);
  // Films that found no room report it and do not play, while at least one of the eight has to.
  const auto playing = std::ranges::count_if(players, [](auto& player) { return player->IsPlaying(); });
  EXPECT_GT(playing, 0);
  EXPECT_LT(playing, 4);
  EXPECT_TRUE(log.Has("there is no room to unpack it"));
  for (auto& player : players) player->Owner().DestroyNow();
  sprite = nullptr;
  Run(0.1);
  Room::ForStrangers().Take(Room::budget);  // all of it has been given back
}

TEST_F(VideoPlayerTest, GetsReadyBeforeItIsShown) {
  Object& screen = Object::Make("screen");
  screen.SetActive(false);
  screen.Add<Sprite>();
  auto& player = screen.Add<VideoPlayer>();
  EXPECT_TRUE(player.Prepare()) << "there is nothing to wait for";
  Assets::AddRoot("tests/engine/media");
  SetField(ClassOf<VideoPlayer>(), &player, "file", Assets::Load<VideoFile>("files/red-blue"));
  // Loaded assets are dropped here, yet the player must still get ready with the file it was
  // given.
  Assets::Reset();
  // Prepare is asked again before each frame, and the limit keeps a player that never gets ready
  // from hanging the test.
  for (int frames = 0; frames < 10 && !player.Prepare(); ++frames) Run(1 / 60.);
  EXPECT_TRUE(player.IsReady());
  player.Open(std::make_shared<std::string>("no video"));
  for (int frames = 0; frames < 10 && !player.Prepare(); ++frames) Run(1 / 60.);
  // A true answer means that waiting is over, not that there is a video.
  EXPECT_TRUE(player.Prepare()) << "nobody waits for a damaged one";
}

TEST_F(VideoPlayerTest, GoesOnWithAnotherFileWhateverWasWrongWithTheFormer) {
  VideoPlayer& player = Show("red-blue.webm", false, true);
  Run(0.5);
  player.Open(std::make_shared<std::string>("no video"));
  player.Open(std::make_shared<std::string>(ReadMediaFile("squares.gif")));
  player.Play();
  Run(0.1);
  ASSERT_TRUE(player.HasVideo());
  EXPECT_NEAR(player.Length(), 0.6, 1e-6);
  // The new file starts from its beginning, not at the 0.5 s the former one had reached.
  EXPECT_LT(player.Time(), 0.2);
  const PicturePtr still = std::make_shared<Picture>();
  sprite->picture = still;  // by whoever has its first picture at hand
  // A whole round of the GIF, in which the player has to put its own pictures back over the
  // foreign one.
  Run(0.6);
  EXPECT_NE(sprite->picture, still);
}
