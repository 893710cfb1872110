// Everything that sounds outside of a song: menu music, effects, short voices.
//
//   AudioManager2::Instance().PlaySFX("confirmMenu");
//   AudioManager2::Instance().PlayBGMusic("menuTheme");
#pragma once
#include <optional>

#include "core/singleton.h"
#include "core/sounds/audio_source_pool.h"
#include "core/values/player_option.h"

namespace quorvel {

class AudioManager2 : public SingletonComponent<AudioManager2> {
 public:
  static constexpr float DEFAULT_MUSIC_VALUE = 0.3f, DEFAULT_VOLUME_VALUE = 0.5f;

  // ---- how loud the player wants it, from 0 to 1. The master volume of the settings comes on top ----
  static constexpr PlayerOption<float>  //
      musicVolume{"MUSIC_VOLUME_KEY", [] { return DEFAULT_MUSIC_VALUE; }},
      sfxVolume{"SFX_VOLUME_KEY", [] { return DEFAULT_VOLUME_VALUE; }},
      voiceVolume{"VOICES_VOLUME_KEY", [] { return DEFAULT_VOLUME_VALUE; }};
  static constexpr PlayerOption<float> AllSoundValue{"ALL_SOUND_KEY", [] { return 1.f; }};  // only kept
  static constexpr PlayerSwitch bgmISLOOP{"BGM_ISLOOP_KEY"};

  void ChangeBGMusicVolume(float volume);
  void ChangeSFXVolume(float volume);
  void ChangeVoiceVolume(float volume);
  void ChangeMasterVolume(float volume);  // all three
  void MusicOn(bool on) { ChangeBGMusicVolume(on ? DEFAULT_MUSIC_VALUE : 0); }
  void EffectOn(bool on) { ChangeSFXVolume(on ? DEFAULT_VOLUME_VALUE : 0); }
  void Mute(bool mute);  // for good: turning it off again brings no volume back
  bool IsMute() const { return musicVolume == 0 && sfxVolume == 0 && voiceVolume == 0; }
  void SetGameVolume(float volume);
  void UpdateVolume();

  // ---- effects and voices: once, beside whatever sounds already ----
  // By name, from "Audio/" or another folder. With a volume above 0 that counts instead of the player's.
  void PlaySFX(const std::string& name, const std::string& folder = "", std::optional<float> volume = {});
  void PlaySFX(const ClipPtr& clip);
  void PlayVoiceClip(const std::string& name);
  void SetAudioSourceSFXMax(int count) { effects_.max = count; }  // that are heard at once
  void SetAudioSourceVoiceMax(int count) { voices_.max = count; }

  // ---- background music: one at a time, and none while the music player plays, which says so here ----
  static inline bool isMusicPlayerPlaying = false;
  void PlayBGMusic(const ClipPtr& clip, bool fade);
  void PlayBGMusic(const std::string& name);
  // For a while: the menus go back to what was there before. `bpm`: whoever dances in menus follows it.
  void PlayBGMusicTemp(const ClipPtr& clip, bool fade, std::optional<int> bpm = {});
  void PlayBGM();  // goes on after a pause
  void PauseBGM();
  void StopBGM();
  bool IsPlayingBGM() const { return bgmSource->IsPlaying(); }
  const ClipPtr& GetBgmClip() const { return bgmSource->GetClip(); }
  const ClipPtr& ChosenBgm() const { return next_ ? *next_ : GetBgmClip(); }  // it may still have to fade in
  float HeardBgmTime() const { return float(bgmSource->HeardTime()); }        // for menus that dance
  std::optional<int> BgmBpm() const { return bpm_; }                          // none: that of all menus
  void SetBGMLoop(bool loop);
  // Goes on with this part of the music, over and over or once. Both 0: with all of it.
  void SetRangeBGMMusic(bool isLoop, float loopStart, float loopEnd);

 private:
  void Created() override;
  void ComeBack(const std::string& scene);
  void PlayEffect(const ClipPtr& clip, float volume);
  void Start(const ClipPtr& clip, std::optional<int> bpm);
  void EndRoutines();
  Routine FadeTo(ClipPtr clip, std::optional<int> bpm);
  Routine StopAfter(float seconds);
  float BgmVolume() const { return gameVolume_ * musicVolume; }

  Ref<AudioSource> bgmSource;
  AudioSourcePool effects_, voices_;
  std::weak_ptr<Clip> currentBgmClip;  // that the menus return to, unless it has made room for a song
  std::optional<ClipPtr> next_;        // while the music before it fades out; none in it: silence comes
  std::optional<int> bpm_, nextBpm_;
  RoutineHandle fade_, rangeEnd_;
  float gameVolume_ = 1;

  FIELDS(AudioManager2, Component)
};

}  // namespace quorvel
