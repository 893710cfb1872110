#include "core/sounds/audio_manager2.h"

#include "core/sounds/play_sound.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/sound/studio.h"
#include "new_player.h"

using namespace quorvel;
using testing::FloatNear;

namespace {

class Menu : public NewPlayer {
 protected:
  Menu() { Assets::AddRoot("tests/engine/media/files"); }
  ~Menu() override {
    Assets::Reset();
    manager.isMusicPlayerPlaying = false;
    SettingController::CurrentVolume = 1;
  }

  static ClipPtr Hum(double seconds) {
    return std::make_shared<Clip>(std::vector<std::int16_t>(std::size_t(seconds * Clip::rate), 8000));
  }
  void Run(double seconds) {
    for (double passed = 0; passed < seconds - 1e-6; passed += 0.02)
      studio.Frame(0.02, [&] { studio.world.Frame(0.02f); });
  }
  std::vector<float> Volumes() const {  // of all that sounds, by age
    std::vector<float> volumes;
    for (auto& source : manager.Owner().AllInChildren<AudioSource>())
      if (source->IsPlaying()) volumes.push_back(source->Volume());
    return volumes;
  }

  Studio studio;
  AudioManager2& manager = AudioManager2::Instance();
};

}  // namespace

TEST_F(Menu, AnEffectIsAsLoudAsThePlayerWants) {
  SettingController::CurrentVolume = 0.8f;
  SettingController::ApplyVolume();
  manager.PlaySFX("click", "./");
  Run(0.02);
  manager.PlaySFX("click", "./", 0.1f);
  EXPECT_THAT(Volumes(), testing::ElementsAre(FloatNear(0.4f, 1e-6), FloatNear(0.08f, 1e-6)));
  LogCapture log;
  manager.PlaySFX("nothing");
  EXPECT_TRUE(log.Has("Not found"));
}

// A message and what it shows may both ring for the same lamp.
TEST_F(Menu, AnEffectSoundsOnceInAFrame) {
  auto bell = Hum(1);
  manager.PlaySFX(bell);
  manager.PlaySFX(bell);
  EXPECT_THAT(Volumes(), testing::ElementsAre(FloatNear(0.5f, 1e-6)));
  Run(0.02);
  manager.PlaySFX(bell);
  EXPECT_EQ(Volumes().size(), 2u);
}

TEST_F(Menu, ASeventhEffectTakesThePlaceOfTheFirst) {
  for (int i = 0; i < 6; ++i) manager.PlaySFX(Hum(5 + i));
  auto sources = manager.Owner().AllInChildren<AudioSource>();
  manager.PlaySFX(Hum(1));
  EXPECT_EQ(manager.Owner().AllInChildren<AudioSource>().size(), sources.size());
  EXPECT_EQ(sources[1]->Length(), 1);
}

TEST_F(Menu, MusicGoesOnWhenItIsAskedForAgain) {
  auto theme = Hum(5);
  manager.PlayBGMusic(theme, false);
  Run(1);
  manager.PlayBGMusic(theme, true);
  Run(0.5);
  EXPECT_NEAR(manager.Owner().Get<AudioSource>()->Time(), 1.5, 0.03);
  Run(5);
  EXPECT_TRUE(manager.IsPlayingBGM());  // in a loop
}

TEST_F(Menu, ItsMusicDoesNotComeBackInASongThatBeginsAtOnce) {
  auto theme = Hum(5);
  manager.PlayBGMusic(theme, false);
  manager.StopBGM();
  Scenes::loaded("ModeSelect5");  // and the scene of the song behind it
  Run(1.5);
  EXPECT_FALSE(manager.IsPlayingBGM());
}

TEST_F(Menu, OneMusicFadesIntoTheNext) {
  auto first = Hum(9), second = Hum(9);
  manager.PlayBGMusic(first, false);
  manager.PlayBGMusic(second, true);
  for (double passed = 0; passed < 0.55; passed += 0.02) {
    EXPECT_LE(manager.Owner().Get<AudioSource>()->Volume(), 0.3f * 0.3f + 1e-6f);
    if (passed < 0.27) EXPECT_EQ(manager.GetBgmClip(), first) << passed;
    if (passed > 0.33) EXPECT_EQ(manager.GetBgmClip(), second) << passed;
    Run(0.02);
  }
  Run(0.1);
  EXPECT_THAT(Volumes(), testing::ElementsAre(FloatNear(0.3f, 1e-6)));
}

TEST_F(Menu, WhateverIsAskedForDuringAFadeEndsIt) {
  auto first = Hum(9), second = Hum(9), third = Hum(9);
  const std::map<ClipPtr, int> tempo{{first, 100}, {second, 120}, {third, 140}};
  struct Case {
    std::string name;
    std::function<void()> act;
    ClipPtr stays;
    bool plays;
  };
  const Case cases[] = {
      {"stop", [&] { manager.StopBGM(); }, nullptr, false},
      {"another", [&] { manager.PlayBGMusicTemp(third, false, tempo.at(third)); }, third, true},
      {"the first again", [&] { manager.PlayBGMusicTemp(first, true); }, first, true},
      {"pause", [&] { manager.PauseBGM(); }, second, false},
  };
  for (auto& [name, act, stays, plays] : cases) {
    manager.StopBGM();
    manager.PlayBGMusicTemp(first, false, tempo.at(first));
    manager.PlayBGMusicTemp(second, true, tempo.at(second));
    Run(0.1);
    act();
    Run(1);
    EXPECT_EQ(manager.GetBgmClip(), stays) << name;
    if (stays) EXPECT_EQ(manager.BgmBpm(), tempo.at(stays)) << name;
    EXPECT_EQ(manager.IsPlayingBGM(), plays) << name;
    EXPECT_FLOAT_EQ(manager.Owner().Get<AudioSource>()->Volume(), 0.3f) << name;
  }
}

TEST_F(Menu, MusicThatWasToFallSilentCanBeAskedForAgain) {
  auto theme = Hum(9);
  manager.PlayBGMusic(theme, false);
  manager.PlayBGMusic(nullptr, true);
  Run(0.1);
  manager.PlayBGMusic(theme, true);
  Run(1);
  EXPECT_TRUE(manager.IsPlayingBGM());
  manager.PlayBGMusic(nullptr, true);
  Run(1);
  EXPECT_FALSE(manager.GetBgmClip());
}

TEST_F(Menu, PlaysNothingWhileThePlayerListensToASong) {
  manager.isMusicPlayerPlaying = true;
  manager.PlayBGMusic(Hum(9), true);
  Run(1);
  EXPECT_FALSE(manager.IsPlayingBGM());
}

TEST_F(Menu, IsAsLoudAfterTheMusicSwitchAsOnTheFirstDay) {
  manager.ChangeBGMusicVolume(0.9f);
  manager.MusicOn(false);
  EXPECT_EQ(AudioManager2::musicVolume, 0);
  manager.MusicOn(true);
  EXPECT_EQ(AudioManager2::musicVolume, 0.3f);
  manager.Mute(true);
  manager.Mute(false);
  EXPECT_TRUE(manager.IsMute());
}

TEST_F(Menu, RepeatsAPartOfTheMusicOrPlaysItOnce) {
  auto& source = *manager.Owner().Get<AudioSource>();
  manager.PlayBGMusic(Hum(9), false);
  manager.SetRangeBGMMusic(true, 2, 3);
  Run(5.5);
  EXPECT_NEAR(source.Time(), 2.5, 0.03);
  manager.SetBGMLoop(false);
  EXPECT_FALSE(AudioManager2::bgmISLOOP);
  manager.SetRangeBGMMusic(false, 4, 5);
  Run(0.9);
  EXPECT_NEAR(source.Time(), 4.9, 0.03);
  Run(0.2);
  EXPECT_FALSE(manager.GetBgmClip());
}

TEST_F(Menu, ObjectsMakeTheirSoundWhenTheyComeAndGo) {
  auto music = Hum(11);
  auto& door = Object::Make("door");
  door.Add<PlaySoundOnEnable>([&](auto& opens) { opens.listAudioClip = {Hum(1), music}; });
  door.Add<PlaySoundOnDisable>([&](auto& closes) { closes.listAudioClip = {Hum(1)}; });
  EXPECT_EQ(Volumes().size(), 2u);
  door.SetActive(false);
  EXPECT_EQ(Volumes().size(), 3u);
  Run(1);
  EXPECT_EQ(manager.GetBgmClip(), music);
}

// The end of the program also switches off what makes a sound then.
TEST(SoundsOfObjects, AreNoTroubleWhenTheGameEnds) {
  Preferences preferences(DataFolder());
  Studio studio;
  Object::Make("door").Add<PlaySoundOnDisable>([](auto& closes) { closes.listAudioClip = {Clicks(1, {0})}; });
}
