// Lets menus dance to their music.
#pragma once
#include "core/sounds/audio_manager2.h"
#include "engine/media/clip.h"
#include "engine/motion/figure.h"
#include "stage/bpm_tick.h"

namespace quorvel {

// Counts the beats that meet the ear. Without music nobody dances.
class MenuBeat : public BPMTick {
 protected:
  void Started() override;
  void Frame() override;

 private:
  std::vector<Ref<Object>> dancers;
  int usualBpm_ = 0;
  float heard_ = 0;  // seconds of the music

  FIELDS(MenuBeat, BPMTick, dancers)
};

// A figure that repeats a step, and now and then does something special.
class MenuDancer : public Component, public BeatTickReceiver {
 public:
  void Tick(int bpm) override;
  void Greet();  // the player has touched it

 private:
  void Cheer();
  std::string step = "Idle", special;  // clips
  int stepBeats = 2, specialBeats = 16;
  bool inBeats = true;  // the clips are written in beats, not in seconds
  ClipPtr voice;

  int beat_ = 0;
  int busy_ = 0;  // beats that the special one still takes

  FIELDS(MenuDancer, Component, step, special, stepBeats, specialBeats, inBeats, voice)
};

// On a screen where something else is to be heard: the music of the menus rests until it closes.
class MusicRest : public Component {
  void Enabled() override;
  void Disabled() override;

  Ref<AudioManager2> resting_;

  FIELDS(MusicRest, Component)
};

}  // namespace quorvel
