// The rule of the whole game: a note of chart time s crosses the line when the song's position is s plus a
// fixed delay, and its beat is heard at that very moment.
#include "core/values/setting_controller.h"
#include "song_on_stage.h"

using namespace quorvel;

namespace {

constexpr double delay = 0.225;

class SongClockTest : public SongOnStage {
 protected:
  struct Moment {
    double time, position, speed;  // at the beginning of a frame
  };

  // Plays one click a beat through everything that can happen to a song.
  void PlayThrough(double rate) {
    auto act = [&](double seconds, const std::function<void()>& change) {
      for (int i = 0; i < std::lround(seconds * rate); ++i) Step(1 / rate);
      Step(1 / rate, change);
    };
    act(0.2, [&] { clock.PlayMusic(); });
    act(2.1, [&] { clock.PauseMusic(); });
    act(0.7, [&] { clock.PlayMusic(); });
    act(1.3, [&] { clock.SetTimePlayMusic(20.15f); });
    act(1.9, [&] { SetSpeed(1.5f); });
    act(2.1, [&] { clock.SetTimePlayMusic(8.1f); });
    act(1.1, [&] { SetSpeed(0.7f); });
    Step(0.8);  // a hitch
    act(1.7, [&] { SetSpeed(1); });
    act(1.2, [&] { clock.PauseMusic(); });
    act(0.1, [&] { clock.SetTimePlayMusic(30.2f); });
    act(0.1, [&] { clock.PlayMusic(); });
    act(2.2, [] {});
  }
  void SetSpeed(float speed) {
    clock.musicPlayer->ChangePlaybackSpeed(speed);
    speed_ = speed;
  }
  void Step(
      double seconds, const std::function<void()>& act = [] {}) {
    Frame(seconds, [&] {
      act();
      moments.push_back({studio.mixer.Now(), clock.GetCurrentTimePlay(),
                         clock.musicPlayer->GetAudioSource()->IsPlaying() ? speed_ : 0});
    });
  }
  double PositionAt(double time) const {
    auto next = std::ranges::upper_bound(moments, time, {}, &Moment::time);
    const Moment& frame = *(next - 1);
    return frame.position + (time - frame.time) * frame.speed;
  }

  std::vector<Moment> moments;
  double speed_ = 1;
};

std::vector<double> Beats(double length) {
  std::vector<double> beats;
  for (double beat = 0.5; beat < length; beat += 0.5) beats.push_back(beat);
  return beats;
}

}  // namespace

TEST_F(SongClockTest, EveryBeatIsHeardWhenItsNoteIsOnTheLine) {
  map.musicInst = map.musicVoice = Clicks(40, Beats(40));
  map.noteDatas = {Chart({120})};
  for (double rate : {30, 60, 144, 240}) {
    Start();
    SetSpeed(1);
    moments.clear();
    const std::size_t begin = studio.heard.size();
    PlayThrough(rate);

    int clicks = 0;
    for (long sample : FindClicks(studio.heard, 0.6f)) {  // both tracks at once
      if (sample < long(begin)) continue;
      ++clicks;
      const double line =
          PositionAt(double(sample) / Clip::rate) - delay;  // chart time of the note that is there
      EXPECT_NEAR(line, std::round(line * 2) / 2, 0.001) << rate << " frames a second";
    }
    EXPECT_GE(clicks, 24) << rate;
  }
}

TEST_F(SongClockTest, RunsSmoothlyAndNeverDrifts) {
  map.musicInst = Clicks(300, {});
  map.noteDatas = {Chart({120})};
  for (double rate : {30, 60, 144, 240}) {
    Start();
    moments.clear();
    Step(1 / rate, [&] { clock.PlayMusic(); });
    for (int i = 1; i <= std::lround(250 * rate); ++i) Step(1 / rate);
    for (std::size_t i = 1; i < moments.size(); ++i)
      ASSERT_NEAR(moments[i].position - moments[i - 1].position, 1 / rate, 1e-4) << rate;
    EXPECT_NEAR(moments.back().position, 250, 1e-3) << rate;
  }
}

TEST_F(SongClockTest, AnotherOutputAndTheLatencySettingLeaveTheMusicInPlace) {
  map.musicInst = Clicks(40, Beats(40));
  map.noteDatas = {Chart({120})};
  Start();
  const double start = double(studio.heard.size()) / Clip::rate;
  SettingController::SetTimeNoteDelay(300, "");
  Frame(1 / 60., [&] { clock.PlayMusic(); });
  Frames(1);
  Frame(1 / 60., [&] { studio.mixer.SetOutput({"", 0.05}); });
  Frames(1);
  std::vector<double> heard;
  for (long sample : FindClicks(studio.heard)) heard.push_back(double(sample) / Clip::rate - start - delay);
  EXPECT_THAT(heard, testing::Pointwise(testing::DoubleNear(0.001), {0.5, 1.0 - 0.05, 1.5 - 0.05}));
}

TEST_F(SongClockTest, DancersMoveOnTheBeatThatIsHeardThroughTempoChanges) {
  // Beats every 0.5 s, from 2 s on every 0.4 s, from 3.6 s on every 0.2 s.
  const std::vector<double> beats = {0,   0.5, 1,   1.5, 2,   2.4, 2.8, 3.2,
                                     3.6, 3.8, 4.0, 4.2, 4.4, 4.6, 4.8, 5.0};
  map.musicInst = Clicks(10, {});
  map.noteDatas = {Chart({120, 150, 300, 300}, "[0, 0, 0]")};
  auto& dancer = Object::Make("dancer").Add<Dancer>();
  for (double rate : {30, 60, 144, 240}) {
    std::vector<double> danced;
    Start();
    clock.Clear();
    clock.Add(dancer.Owner());
    dancer.onTick = [&](int) { danced.push_back(clock.currentTime - delay); };
    clock.PlayMusic();
    Frames(0.1, rate);
    danced.clear();  // before the music they dance on their own
    Frames(5.2, rate);
    ASSERT_EQ(danced.size(), beats.size()) << rate;
    for (std::size_t i = 0; i < beats.size(); ++i) {
      EXPECT_GT(danced[i], beats[i] - 1e-3) << rate;
      EXPECT_LT(danced[i], beats[i] + 1 / rate + 1e-3) << rate;
    }
  }
}
