/*
 * Checks the players that give a song its sound: from files, from clips, from a video, or from
 * clips with a film beside them. The fixture counts the reports of success and failure, which
 * tests reset between rounds. Loading comes first and needs frames to pass, then Play, and after
 * that times, volumes and the recorded clicks are compared. Where videos are decoded, tests also
 * wait in real time, with a limit on the number of turns.
 */
#include "stage/music_player.h"

#include <future>

#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/motion/video_player.h"
#include "engine/objects/background.h"
#include "song_on_stage.h"
#include "stage/music_video_player.h"
#include "stage/youtube_video_player.h"

using namespace quorvel;

namespace {

class MusicPlayerTest : public SongOnStage {
 protected:
  MusicPlayerTest() { Listen(player); }
  // Some tests add an asset root in their temporary home, which must not stay for the next test.
  ~MusicPlayerTest() override { Assets::Reset(); }

  // The video tests make further players and let them report to the same two counters, so those
  // have to be reset before each round.
  void Listen(MusicPlayer& to) {
    to.onLoadMusicCompleted.Add(to, [this] { ++completed; });
    to.onLoadMusicError.Add(to, [this] { ++failed; });
  }
  static std::string Sound() { return *ReadFile("tests/engine/media/files/click.mp3"); }

  MusicPlayer& player = Object::Make("player").Add<MusicPlayer>();
  int completed = 0, failed = 0;
};

}  // namespace

TEST_F(MusicPlayerTest, TakesTheSongFromWhereverItLies) {
  Assets::AddRoot(home / "game");
  const Song own("cloud", "", "", "", (home / "mine.mp3").string(), (home / "my voice.mp3").string());
  struct Case {
    std::string name;
    std::vector<std::string> files;
    bool works;
  };
  const Case cases[] = {
      {"downloaded", {"MusicData/tilt_Inst.mp3", "MusicData/tilt_Voices.mp3"}, true},
      {"in the game", {"game/MusicData/tilt_Inst.mp3", "game/MusicData/tilt_Voices.mp3"}, true},
      {"the player's own", {"mine.mp3", "my voice.mp3"}, true},
      {"without voices", {"MusicData/tilt_Inst.mp3"}, false},
      {"nowhere", {}, false},
  };
  for (auto& [name, files, works] : cases) {
    completed = failed = 0;
    // The files exist for one round only. They are removed at its end, or the next case would find
    // the song in the place of the one before.
    for (auto& file : files) (void)WriteFile(home / file, Sound());
    if (name == "the player's own")
      player.LoadCloudSongAudio(own);
    else
      player.LoadSongAudio(*song, map);
    Frames(0.1);
    // The bool is compared with the counter, so exactly one report is wanted: one of success and
    // none of failure, or the reverse.
    EXPECT_EQ(completed, works) << name;
    EXPECT_EQ(failed, !works) << name;
    for (auto& file : files) std::filesystem::remove(home / file);
  }
}

TEST_F(MusicPlayerTest, SaysWhenAFileIsDamagedOrItsNameLeadsElsewhere) {
  song->hasVocal = false;
  (void)WriteFile(home / "MusicData/tilt.mp3", "no sound at all");
  (void)WriteFile(home / "secret.mp3", Sound());
  // The second name would lead out of MusicData to a file with real sound, so loading it fails
  // because of its name and not its content.
  for (const char* id : {"tilt", "../secret"}) {
    failed = 0;
    song->id = id;
    player.LoadSongAudio(*song, map);
    Frames(0.1);
    EXPECT_EQ(failed, 1) << id;
    EXPECT_EQ(completed, 0) << id;
  }
}

TEST_F(MusicPlayerTest, PlaysMusicOfThePlayersChoiceAtOnce) {
  // A clip that is already there needs no loading: success is reported before any frame has
  // passed.
  player.LoadSongAudio(*song, Clicks(3, {}));
  EXPECT_EQ(completed, 1);
  EXPECT_TRUE(player.IsReadyToPlay());
  EXPECT_TRUE(song->hasVocal) << "the catalogue stays as it is";
}

TEST_F(MusicPlayerTest, VoicesThatEndEarlyComeBackOnlyWhereTheyBelong) {
  map.musicInst = Clicks(20, {});
  map.musicVoice = Clicks(5, {0, 1, 2, 3});
  player.LoadSongAudio(*song, map);
  Frames(0.1);
  player.Play();
  // The voices last 5 seconds and the music 20. At 6 the voices are over, and resuming after a
  // pause must not start them from their beginning.
  player.ChangeTime(6);
  player.Pause();
  player.Play();
  Frames(2);
  EXPECT_THAT(FindClicks(studio.heard), testing::IsEmpty());
  // Two seconds from 0.5 lead to 2.5 and pass the clicks at 1 and 2.
  player.ChangeTime(0.5f);
  Frames(2);
  EXPECT_EQ(FindClicks(studio.heard).size(), 2u);
}

TEST_F(MusicPlayerTest, FollowsTheMasterVolumeAndKeepsMutedVoicesMuted) {
  player.SetVolume(true, 0);
  SettingController::CurrentVolume = 0.5f;
  SettingController::ApplyVolume();
  // The setting is shared by all tests and is put back before the checks. The sources keep 0.5,
  // since the volume is not applied again.
  SettingController::CurrentVolume = 1;
  auto sources = player.Owner().AllInChildren<AudioSource>();
  EXPECT_EQ(sources[0]->Volume(), 0.5f);
  EXPECT_EQ(sources[1]->Volume(), 0);
}

// ---- videos ----

// Also one that has been seen on the stage before its song.
TEST_F(MusicPlayerTest, APartOfAVideoCanBeTheSong) {
  // The song begins one second into the video, so its length is one second less and its time
  // counts from there.
  map.startYoutubeTime = 1;
  for (bool isSeenBefore : {false, true}) {
    completed = 0;
    map.videoPlayer = Object::Make("video").Add<VideoPlayer>();
    auto& song = map.videoPlayer->Owner().Add<YoutubeVideoPlayer>();
    Listen(song);
    // The reference is essential: the flag changes while frames run, and a copy would stay false.
    // The sleep gives the decoding real time, and 500 turns are the limit if the flag stays false.
    const auto wait = [&](const bool& until) {
      for (int i = 0; i < 500 && !until; ++i) {
        Frame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
      }
    };
    map.videoPlayer->Open(
        std::make_shared<const std::string>(*ReadFile("tests/engine/media/files/red-blue.webm")));
    if (isSeenBefore) {
      map.videoPlayer->Play();
      bool isShown = false;
      map.videoPlayer->started.Add(song, [&] { isShown = true; });
      wait(isShown);
      Frames(0.5);
    }
    song.LoadSongAudio(*this->song, map);
    wait(song.isYoutubeReadyToStart);
    EXPECT_EQ(completed, 1);
    EXPECT_NEAR(song.GetLength(), map.videoPlayer->Length() - 1, 1e-3);
    // Time passes between being ready and Play. The song must not run on meanwhile, so 0.2 seconds
    // of playing still has to read less than 0.5.
    Frames(0.5);
    song.Play();
    Frames(0.2);
    EXPECT_GT(song.GetTime(), 0.05f) << isSeenBefore;
    EXPECT_LT(song.GetTime(), 0.5f) << isSeenBefore;
  }
}

TEST_F(MusicPlayerTest, AFilmStaysWithTheSongThatItIsShownTo) {
  map.musicInst = Clicks(9, {});
  map.videoPlayer = Object::Make("film").Add<VideoPlayer>();
  map.videoPlayer->Open(
      std::make_shared<const std::string>(*ReadFile("tests/engine/media/files/red-blue.webm")));
  auto& song = Object::Make("song").Add<MusicVideoPlayer>();
  song.LoadSongAudio(*this->song, map);
  Frames(0.1);
  song.Play();
  Frames(0.8);
  // The film has to follow both changes: 0.2 + 0.6 x 0.5 = 0.5 seconds for the song and for the
  // picture.
  song.ChangeTime(0.2f);  // as after a defeat
  song.ChangePlaybackSpeed(0.5f);
  Frames(0.6);
  EXPECT_NEAR(song.GetTime(), 0.5, 0.05);
  EXPECT_NEAR(map.videoPlayer->Time(), song.GetTime(), 0.05);

  song.ChangePlaybackSpeed(1);
  // The music lasts 9 seconds, longer than the film, so the song is still running when the film
  // has ended.
  Frames(map.videoPlayer->Length());
  ASSERT_FALSE(map.videoPlayer->IsPlaying());
  for (bool isRevived : {false, true}) {
    song.Pause();
    // Going back by 0.1 seconds still lies behind the end of the film, so even then Play must not
    // show it again.
    if (isRevived) song.ChangeTime(song.GetTime() - 0.1f);
    song.Play();
    EXPECT_FALSE(map.videoPlayer->IsPlaying()) << "it is over, and the song goes on";
    Frames(0.2);
  }
}

TEST_F(MusicPlayerTest, ASongGoesOnWithoutItsPictureButNotWithoutItself) {
  LogCapture log;
  for (bool hasMusic : {true, false}) {
    completed = failed = 0;
    map.musicInst = Clicks(3, {});
    // With this flag the video is only the picture and the music comes from the clip, so a broken
    // video may be missed. Without it the video is the song itself, and loading fails.
    map.isYoutubeVideoOnly = hasMusic;
    map.videoPlayer = Object::Make("video").Add<VideoPlayer>();
    auto& song = map.videoPlayer->Owner().Add<YoutubeVideoPlayer>();
    Listen(song);
    map.videoPlayer->Open(std::make_shared<const std::string>("no video"));
    song.LoadSongAudio(*this->song, map);
    for (int i = 0; i < 500 && !song.isYoutubeReadyToStart; ++i) {
      Frame(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    Frames(0.1);
    EXPECT_EQ(completed, hasMusic);
    EXPECT_EQ(failed, !hasMusic);
  }
}

TEST_F(MusicPlayerTest, ASongWithMusicOfItsOwnWaitsOnlyAWhileForItsVideo) {
  // Work must really wait in the queue here instead of being done at once. The former value is
  // kept for the end, because the setting is shared.
  const bool before = std::exchange(Workers::atOnce, false);
  std::promise<void> others;  // have to be decoded first
  const auto areDone = others.get_future().share();
  // Four tasks block until the promise is kept, which holds back the decoding of the video opened
  // below. The shared future lets each task wait on its own copy.
  for (int i = 0; i < 4; ++i) Workers::Do([areDone] { areDone.wait(); });
  map.musicInst = Clicks(9, {});
  map.isYoutubeVideoOnly = true;
  map.videoPlayer = Object::Make("video").Add<VideoPlayer>();
  auto& song = map.videoPlayer->Owner().Add<YoutubeVideoPlayer>();
  song.gLoadingError = Object::Make("late");
  song.gLoadingError->SetActive(false);
  Listen(song);
  map.videoPlayer->Open(
      std::make_shared<const std::string>(*ReadFile("tests/engine/media/files/red-blue.webm")));
  song.LoadSongAudio(*this->song, map);
  // After 4 seconds the song still waits for its picture; by 6 it has given up waiting, starts
  // with its own music and shows the notice.
  Frames(4);
  EXPECT_EQ(completed, 0);
  Frames(2);
  EXPECT_EQ(completed, 1);
  EXPECT_TRUE(song.gLoadingError->IsActive());
  // Releases the workers, so that the video can be decoded after all. The notice then goes away,
  // and success must not be reported a second time.
  others.set_value();
  for (int i = 0; i < 500 && song.gLoadingError->IsActive(); ++i) {
    Frame(0.01);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  EXPECT_FALSE(song.gLoadingError->IsActive()) << "the picture joins in";
  EXPECT_EQ(completed, 1);
  Workers::atOnce = before;
}
