/*
 * Connects events of scene objects, such as being enabled, disabled or triggered, with the calls
 * of AudioManager2 that make the sound. Long music is given by name and prepared in a routine
 * before it is played. Only SoundManager has a source of its own, and it also sets the level of a
 * whole mixer group.
 */
#include "core/sounds/play_sound.h"

#include "core/sounds/audio_manager2.h"
#include "engine/assets/prepare.h"
#include "engine/sound/mixer.h"

namespace quorvel {

REGISTER(DoTrigger, Trigger)
REGISTER(PlaySoundOnEnable)
REGISTER(PlaySoundOnDisable)
REGISTER(PlaySoundTrigger)
REGISTER(GameOverSubstate, firstDeath, coolStartDeath, endBullshit)
REGISTER(AudioSessionSetter, SetAudioSession)
REGISTER(SoundManager, Sounds, BitSound)

static void PlayEffects(const std::vector<ClipPtr>& clips) {
  for (auto& clip : clips) AudioManager2::Instance().PlaySFX(clip);
}

// A clip of exactly ten seconds still counts as an effect. Of several longer ones the last wins,
// as each request replaces the one before.
static void PlayAll(const std::vector<ClipPtr>& clips) {
  constexpr double longestEffect = 10;
  for (auto& clip : clips)
    if (clip && clip->Length() > longestEffect)
      AudioManager2::Instance().PlayBGMusic(clip, true);
    else
      AudioManager2::Instance().PlaySFX(clip);
}

void PlaySoundOnEnable::Enabled() {
  if (timeDelay > 0)
    After(timeDelay, [this] { PlayAll(listAudioClip); });
  else
    PlayAll(listAudioClip);
  if (!music.empty()) Run(PlayMusic());
}

Routine PlaySoundOnEnable::PlayMusic() {
  co_await Prepare({music});
  AudioManager2::Instance().PlayBGMusic(Assets::Load<Clip>(music), true);
}

void PlaySoundOnDisable::Disabled() { PlayEffects(listAudioClip); }
void PlaySoundTrigger::Trigger() { PlayEffects(listAudioClip); }

// ---- game over ----

void GameOverSubstate::firstDeath() {
  AudioManager2::Instance().PlaySFX(deathSound);
  // Loading begins along with the death sound, ahead of the moment when coolStartDeath() asks for
  // the clip.
  Run(Prepare({loopSound}));
}
void GameOverSubstate::coolStartDeath() {
  // The Temp variant leaves currentBgmClip alone, so the menus still find their own music
  // afterwards.
  AudioManager2::Instance().PlayBGMusicTemp(Assets::Load<Clip>(loopSound), true);
}
void GameOverSubstate::endBullshit() { AudioManager2::Instance().PlayBGMusicTemp(endSound, true); }

// ---- the switch ----

void SoundManager::Created() {
  SingletonComponent::Created();
  if (&Instance() == this) SFX = Owner().Add<AudioSource>();
}

void SoundManager::Started() { Sounds(Kept<int>("Sound", 1) == 1); }

void SoundManager::Sounds(bool on) { Mixer::The().SetLevel("Music Volume", on ? 0 : -80); }

// bits_ runs 0, 1, 2, 3 and back to 0, which sounds as blip, blop, blop, blop.
void SoundManager::BitSound() {
  SFX->SetClip(bits_ == 0 ? blip : blop);
  SFX->Play();
  bits_ = (bits_ + 1) % 4;
}

}  // namespace quorvel
