// Sounds single notes: those that characters sing with voices of their own, those of an instrument for each
// lane, and the keys of a piano.
#pragma once
#include "core/singleton.h"
#include "core/sounds/audio_source_pool.h"

namespace quorvel {

class SoundFontData;
struct BoxBaseData;

class PianoSoundController : public SingletonComponent<PianoSoundController> {
 public:
  // At once, for whoever has touched the note: sung, or without a voice on the instrument of its lane.
  void PlaySound(const BoxBaseData& note, const SoundFontData* voice, int lane);
  void PlaySoundFont(const BoxBaseData& note, const SoundFontData& voice, double after = 0);  // in seconds
  void playSound(int noteId, float length, float volume);                                     // of the piano
  void PlayPianoNote(int noteId, float length, bool softer);
  void StopSound();

  static ClipPtr Instrument1();                     // for lanes and keys without a sound of their own
  std::vector<ClipPtr> customInstruments;           // by lane
  void SetInstOffsets(const std::vector<int>& to);  // the keys at which they were recorded

  float minLength = 0.2f;  // seconds of the shortest note, and of the fading of each

  static float PitchOf(int keysAbove);  // never more than an octave away from the recording

 private:
  static constexpr int START_INDEX_NOTE = 21, END_INDEX_NOTE = 108;  // keys of the piano

  struct Tone {
    ClipPtr clip;
    double from = 0, loopFrom = 0, loopTo = 0;  // seconds of the clip; to 0: it sounds once
    float pitch = 1, length = 0, volume = 1;
  };
  void Created() override;
  void Sound(const Tone& tone);

  static inline const std::vector<int> defaultInstOffsets{60, 62, 64, 66};
  std::vector<int> InstOffsets = defaultInstOffsets;
  float pianoVolume = 1;
  AudioSourcePool sources_;

  FIELDS(PianoSoundController, Component)
};

}  // namespace quorvel
