// The screen "latency": a note falls onto a beat that can be heard. Whoever taps with the beat leaves a mark
// where the note was, and moves the line onto it. Songs then bring their notes that much later.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/objects/object.h"
#include "engine/widgets/slider.h"

namespace engine {
class AudioSource;
class Label;
}  // namespace engine

namespace quorvel {

class SettingAdjustLatencyAudioController : public Component {
 public:
  static constexpr float NOTE_SPEED = 350;    // units a second
  static constexpr double CYCLE_SECONDS = 2;  // from beat to beat

  void OnClickButtonTouchNote(float ago = 0);  // so many seconds before this frame
  void InCreaseOffsetTime();
  void DecreaseOffsetTime();
  void OnClickButtonResetOffsetTime();
  void OnClickButtonDone();  // whoever leaves otherwise changes nothing

 private:
  void Created() override;
  void Started() override;
  void Frame() override;
  float NoteHeight(float ago = 0) const;
  void SetOffset(float milliseconds);

  ClipPtr clip;  // the beat
  Ref<Object> touchArea, testNote, testNoteStart, tapMarker;
  Ref<Slider> offsetLine;  // in milliseconds
  Ref<Label> offsetTimeText, offsetTimeTouchText;
  Ref<Object> tapHint, lineHint;  // what to do next
  Ref<Label> said;                // the same in words, then how the last tap was

  Ref<AudioSource> audioSource;
  float currentOffset = 0;

  FIELDS(SettingAdjustLatencyAudioController, Component, clip, touchArea, testNote, testNoteStart, tapMarker,
         offsetLine, offsetTimeText, offsetTimeTouchText, tapHint, lineHint, said)
};

}  // namespace quorvel
