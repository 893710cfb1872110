// Sounds that designers put on scene objects.
#pragma once
#include "core/do_trigger.h"
#include "core/singleton.h"
#include "engine/media/clip.h"
#include "engine/sound/audio_source.h"

namespace quorvel {

// Clips that are longer than ten seconds become the background music.
class PlaySoundOnEnable : public Component {
 public:
  void Enabled() override;

  std::vector<ClipPtr> listAudioClip;
  float timeDelay = 0;  // seconds
  std::string music;    // "Audio/menuTheme": loads beside the game, so that what is seen need not wait for it

 private:
  Routine PlayMusic();

  FIELDS(PlaySoundOnEnable, Component, listAudioClip, timeDelay, music)
};

class PlaySoundOnDisable : public Component {
 public:
  void Disabled() override;

  std::vector<ClipPtr> listAudioClip;

  FIELDS(PlaySoundOnDisable, Component, listAudioClip)
};

class PlaySoundTrigger : public DoTrigger {
 public:
  void Trigger() override;

  std::vector<ClipPtr> listAudioClip;

  FIELDS(PlaySoundTrigger, DoTrigger, listAudioClip)
};

// What is heard between the player's last missed note and the result. The animation of that scene calls it.
class GameOverSubstate : public Component {
 public:
  void firstDeath();
  void coolStartDeath();
  void endBullshit();

 private:
  Ref<Object> deathAnim;  // whose clips call it; nothing here has to move it
  ClipPtr deathSound, endSound;
  std::string loopSound;  // "Audio/gameOver": long, and most songs never need it

  FIELDS(GameOverSubstate, Component, deathAnim, deathSound, loopSound, endSound)
};

// One switch for all sources of the group "Music Volume".
class SoundManager : public SingletonComponent<SoundManager> {
 public:
  void Sounds(bool on);
  void BitSound();  // the first of every four is the higher one

 private:
  void Created() override;
  void Started() override;

  Ref<AudioSource> SFX;
  ClipPtr blip, blop;
  int bits_ = 0;

  FIELDS(SoundManager, Component, blip, blop)
};

// Some devices want to be told that a game makes sound, and how. Those of this game do not.
class AudioSessionSetter : public SingletonComponent<AudioSessionSetter> {
 public:
  void SetAudioSession() {}

  FIELDS(AudioSessionSetter, Component)
};

}  // namespace quorvel
