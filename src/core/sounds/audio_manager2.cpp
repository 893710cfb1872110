/*
 * Plays menu music on one source, and effects and voices on two pools of sources that all sit on
 * the same object. Requests for music meet in PlayBGMusicTemp(), which starts the clip at once or
 * hands it to the routine FadeTo(); until the old clip has faded out, the new one waits in next_.
 * Fades and timed ends touch the source in later frames, so whatever replaces, pauses, stops or
 * cuts the music goes through EndRoutines(). Unless a caller gives an effect its own volume,
 * loudness is the player's value for that kind of sound times gameVolume_.
 */
#include "core/sounds/audio_manager2.h"

#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/sound/mixer.h"

namespace quorvel {

REGISTER(AudioManager2, PlayVoiceClip, PlayBGM, PauseBGM, StopBGM, SetBGMLoop, SetAudioSourceSFXMax,
         SetAudioSourceVoiceMax)

static ClipPtr LoadClip(const std::string& name, const std::string& folder = "") {
  // A given folder replaces "Audio/" and is joined to the name as it stands, so it has to bring
  // its own closing slash.
  return Assets::Load<Clip>((folder.empty() ? "Audio/" : folder) + name);
}

void AudioManager2::Created() {
  SingletonComponent::Created();
  // The base call has removed a second one, which must not go on to take a source and listen to
  // the events.
  if (&Instance() != this) return;
  bgmSource = Owner().GetOrAdd<AudioSource>();
  SetGameVolume(SettingController::CurrentVolume);
  SettingController::volumeChanged.Add(*this, [this] { SetGameVolume(SettingController::CurrentVolume); });
  Scenes::loaded.Add(*this, [this](const std::string& scene) { ComeBack(scene); });
}

// A song or its result has left the menus silent. Whoever is quick is in the next song by then.
void AudioManager2::ComeBack(const std::string& scene) {
  if (!scene.starts_with("ModeSelect") && scene != "Leaderboard") return;
  After(1, [this, scene] {
    if (Scenes::ActiveName() != scene) return;
    // currentBgmClip is weak: a clip that nobody holds any more is not brought back, and music
    // that has begun meanwhile is left alone.
    if (auto clip = currentBgmClip.lock(); clip && !IsPlayingBGM() && !fade_) PlayBGMusic(clip, false);
  });
}

// ---- volumes ----

void AudioManager2::ChangeBGMusicVolume(float volume) {
  musicVolume = volume;
  UpdateVolume();
}

void AudioManager2::ChangeSFXVolume(float volume) {
  sfxVolume = volume;
  UpdateVolume();
}

void AudioManager2::ChangeVoiceVolume(float volume) {
  voiceVolume = volume;
  UpdateVolume();
}

void AudioManager2::ChangeMasterVolume(float volume) {
  ChangeBGMusicVolume(volume);
  ChangeSFXVolume(volume);
  ChangeVoiceVolume(volume);
}

void AudioManager2::Mute(bool mute) {
  if (mute) ChangeMasterVolume(0);
}

void AudioManager2::SetGameVolume(float volume) {
  gameVolume_ = volume;
  UpdateVolume();
}

// With a gameVolume_ of 0.5 and a musicVolume of 0.3 the music gets 0.15. A running fade sets the
// source again in its next step, but from the same BgmVolume(), so the change is not lost.
void AudioManager2::UpdateVolume() {
  bgmSource->SetVolume(BgmVolume());
  effects_.SetVolume(gameVolume_ * sfxVolume);
  voices_.SetVolume(gameVolume_ * voiceVolume);
}

// ---- effects and voices ----

static void PlayOnce(AudioSource& source, const ClipPtr& clip, float volume) {
  source.SetClip(clip);
  source.SetVolume(volume);
  source.Play();
}

// Asked for twice in one frame, it would be one sound of twice the strength.
void AudioManager2::PlayEffect(const ClipPtr& clip, float volume) {
  if (!clip) return Log("Not found");
  if (AudioSource* same = effects_.JustBegun(clip))
    same->SetVolume(std::max(same->Volume(), volume));
  else
    PlayOnce(effects_.Get(Owner()), clip, volume);
}

void AudioManager2::PlaySFX(const std::string& name, const std::string& folder, std::optional<float> volume) {
  // An empty optional is less than any number, so no volume and a volume of 0 both fall back to
  // sfxVolume.
  PlayEffect(LoadClip(name, folder), gameVolume_ * (volume > 0 ? *volume : sfxVolume));
}

void AudioManager2::PlaySFX(const ClipPtr& clip) { PlayEffect(clip, gameVolume_ * sfxVolume); }

void AudioManager2::PlayVoiceClip(const std::string& name) {
  ClipPtr clip = LoadClip(name);
  if (!clip) return Log("Not found");
  PlayOnce(voices_.Get(Owner()), clip, gameVolume_ * voiceVolume);
}

// ---- background music ----

void AudioManager2::PlayBGMusic(const std::string& name) {
  ClipPtr clip = LoadClip(name);
  if (!clip) return Log("Not found BGMusic: " + name);
  PlayBGMusic(clip, true);
}

void AudioManager2::PlayBGMusic(const ClipPtr& clip, bool fade) {
  PlayBGMusicTemp(clip, fade);
  // Remembered even when the music player has kept the clip from starting, so that ComeBack() can
  // play it later.
  if (clip) currentBgmClip = clip;
}

void AudioManager2::PlayBGMusicTemp(const ClipPtr& clip, bool fade, std::optional<int> bpm) {
  if (isMusicPlayerPlaying) return;
  // An empty next_ differs even from a null clip, so a request to fade to silence gets past this
  // line.
  if (fade && next_ == clip) return;  // it is on its way
  bool playsAlready = IsPlayingBGM() && GetBgmClip() == clip;
  if (playsAlready && !next_) return;
  EndRoutines();
  if (playsAlready) return;  // it was to make room for another
  if (fade)
    fade_ = Run(FadeTo(clip, bpm));
  else
    Start(clip, bpm);
}

void AudioManager2::Start(const ClipPtr& clip, std::optional<int> bpm) {
  bpm_ = bpm;
  bgmSource->SetClip(clip);
  bgmSource->SetLoop(bgmISLOOP);
  bgmSource->Play();
}

// Whatever would still change the music later. It must not happen to other music, or during a song.
void AudioManager2::EndRoutines() {
  if (fade_) fade_->Stop();
  if (rangeEnd_) rangeEnd_->Stop();
  next_.reset();
  // A stopped fade leaves the volume wherever it was, so the full one has to be set again.
  bgmSource->SetVolume(BgmVolume());
}

// Most of the volume goes and comes at once, only the quiet rest glides.
Routine AudioManager2::FadeTo(ClipPtr clip, std::optional<int> bpm) {
  constexpr float length = 0.3f;  // seconds, and the part of the volume
  next_ = clip;
  nextBpm_ = bpm;
  // With a BgmVolume() of 0.3 the old clip drops to 0.09 at once and glides towards 0 in 0.3
  // seconds; the new one climbs from 0 towards 0.09 and then jumps to 0.3.
  if (GetBgmClip())
    for (float left = length; left > 0; left -= Time().unscaledStep) {
      bgmSource->SetVolume(left * BgmVolume());
      co_await NextFrame();
    }
  // From here on the new clip belongs to the source, and ChosenBgm() reads it there.
  next_.reset();
  Start(clip, bpm);
  for (float passed = 0; clip && passed < length; passed += Time().unscaledStep) {
    bgmSource->SetVolume(passed * BgmVolume());
    co_await NextFrame();
  }
  bgmSource->SetVolume(BgmVolume());
}

void AudioManager2::PlayBGM() { bgmSource->Play(); }

void AudioManager2::PauseBGM() {
  // This has to precede EndRoutines(), which empties next_; the later PlayBGM() would otherwise
  // resume the clip that was fading out.
  if (next_) {  // that is what goes on later
    bgmSource->SetClip(*next_);
    bpm_ = nextBpm_;
  }
  EndRoutines();
  bgmSource->Pause();
}

void AudioManager2::StopBGM() {
  EndRoutines();
  bgmSource->SetClip(nullptr);
}

void AudioManager2::SetBGMLoop(bool loop) {
  bgmISLOOP = loop;
  bgmSource->SetLoop(loop);
}

void AudioManager2::SetRangeBGMMusic(bool isLoop, float loopStart, float loopEnd) {
  if (!IsPlayingBGM()) return;
  EndRoutines();
  const bool isAll = loopStart == 0 && loopEnd == 0;
  if (!isAll) bgmISLOOP = isLoop;
  bgmSource->SetLoop(bgmISLOOP, loopStart, loopEnd);
  bgmSource->SetTime(loopStart);
  // For a single pass from 10 to 25 the music jumps to 10 and is stopped after 15 seconds.
  if (!isAll && !isLoop) rangeEnd_ = Run(StopAfter(loopEnd - loopStart));
}

Routine AudioManager2::StopAfter(float seconds) {
  bgmSource->EndAt(Mixer::The().Now() + seconds);
  co_await RealSeconds(seconds);
  StopBGM();
}

}  // namespace quorvel
