// The voice of a character: its held notes in one recording, and where each of them lies. With it the
// character can sing any song.
#pragma once
#include "core/given.h"
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/objects/reflect.h"

namespace quorvel {

// One held note. Places count samples of the recording.
struct SFZItem : Record {
  int key = -1;  // that it sounds at; -1: pitch_keycenter says so, and the keys near it are its, too
  int lokey = 0, hikey = 0, pitch_keycenter = 0;
  int offset = 0, end = 0;
  int loop_start = 0, loop_end = 0;  // a note that is longer goes round here; no end: that of the note
  // What such files say besides, and no singer needs.
  std::string sample, loop_mode, region_label, lfo06_freq;
  int pan = 0, tune = 0, lfo06_wave = 0, lfo06_pitch = 0, lfo06_pitch_oncc129 = 0, lfo06_pitch_oncc1 = 0,
      amplitude_oncc11 = 0, amplitude_curvecc11 = 0;

  int EffectiveKey() const { return Given(key).value_or(pitch_keycenter); }

  FIELDS(SFZItem, Record, key, lokey, hikey, pitch_keycenter, offset, end, loop_start, loop_end, sample,
         loop_mode, region_label, lfo06_freq, pan, tune, lfo06_wave, lfo06_pitch, lfo06_pitch_oncc129,
         lfo06_pitch_oncc1, amplitude_oncc11, amplitude_curvecc11)
};

class SoundFontData {
 public:
  SoundFontData(ClipPtr clip, const std::string& regions);

  void PrepareForChart(int averageKeyOfChart);  // sings it in the octave that suits the voice best
  const SFZItem* FindItem(int key) const;       // none: the voice has no notes

  ClipPtr SfzClip;
  std::vector<SFZItem> Items;  // by key
  int averageKey = 0;
  int minKey = 128, maxKey = 0;      // of the notes that belong to a single key
  int soundSampleRate = Clip::rate;  // in which their places are counted
  int offsetKey = 0;                 // whole octaves
};

}  // namespace quorvel
