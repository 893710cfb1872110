// The voice of a character: its held notes in one recording, and where each of them lies. With it the
// character can sing any song.
#pragma once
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

  int EffectiveKey() const { return key == -1 ? pitch_keycenter : key; }

  FIELDS(SFZItem, Record, key, lokey, hikey, pitch_keycenter, offset, end, loop_start, loop_end)
};

class SoundFontData {
 public:
  SoundFontData(ClipPtr clip, const std::string& regions);

  void PrepareForChart(int averageKeyOfChart);  // sings it in the octave that suits the voice best
  const SFZItem* FindItem(int key) const;       // none: the voice has no notes

  ClipPtr SfzClip;
  std::vector<SFZItem> Items;  // by key
  int averageKey = 0;
  int offsetKey = 0;  // whole octaves
};

}  // namespace quorvel
