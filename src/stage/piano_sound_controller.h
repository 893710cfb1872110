// Sounds single notes, such as those that characters sing with voices of their own.
#pragma once
#include "core/singleton.h"
#include "core/sounds/audio_source_pool.h"

namespace quorvel {

class SoundFontData;
struct BoxBaseData;

class PianoSoundController : public SingletonComponent<PianoSoundController> {
 public:
  void PlaySoundFont(const BoxBaseData& note, const SoundFontData& voice);  // heard with the music of now
  void StopSound();

  float minLength = 0.2f;  // seconds of the shortest note, and of the fading of each

  static float PitchOf(int keysAbove);  // never more than an octave away from the recording

 private:
  struct Tone {
    ClipPtr clip;
    double from, loopFrom, loopTo;  // seconds of the clip
    float pitch, length;
  };
  Routine Sound(Tone tone);

  AudioSourcePool sources_;

  FIELDS(PianoSoundController, Component)
};

}  // namespace quorvel
