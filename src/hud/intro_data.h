// Three, two, one, go: the pictures and sounds that count a song in. The stage may bring its own, or the
// player may have chosen them.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/motion/ease.h"
#include "engine/objects/object.h"

namespace quorvel {

class IntroData : public Component {
 public:
  static constexpr int steps = 4;  // three, two, one, go

  // One that a stage brings with a picture for "three" begins with a silent beat. Ours have that picture,
  // too, but must be over when the music comes in.
  int FirstStep() const { return firstSprite ? 0 : 1; }
  // Its sound plays, and only its picture shows. That fades within so many seconds; 0: it stays.
  void ShowStep(int step, float fadeTime, Ease ease);
  void Hide();

  void Preview();  // for whoever chooses one

  Ref<Object> firstSprite, readySprite, setSprite, goSprite;
  ClipPtr intro3Clip, intro2Clip, intro1Clip, introGoClip;
  Vec2 originScale;

  FIELDS(IntroData, Component, firstSprite, readySprite, setSprite, goSprite, intro3Clip, intro2Clip,
         intro1Clip, introGoClip)

 private:
  void Created() override { originScale = Owner().scale; }
  Routine PlayPreview();
};

}  // namespace quorvel
