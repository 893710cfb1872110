// One of the four targets on a line. It answers every press at once: it lights up, sinks in, or splashes.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/sprite.h"

namespace quorvel {

class LaneTarget : public Component {
 public:
  void Hit();              // a note was taken
  void Hold(bool isHeld);  // a long one; it shines until it is let go
  void Miss();             // there was nothing to take
  void Splash();           // it was taken perfectly

  Ref<Sprite> target, light, splash;
  PicturePtr idle, pressed;
  std::vector<PicturePtr> splashFrames;

  FIELDS(LaneTarget, Component, target, light, splash, idle, pressed, splashFrames)

 private:
  void Created() override;
};

}  // namespace quorvel
