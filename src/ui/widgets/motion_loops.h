// Decoration that moves by itself.
#pragma once
#include "core/quorvel.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/objects/object.h"

namespace quorvel {

// Swings around the middle of its anchor, each one at a moment and, if it can, in a direction of its own.
class MovingLopUI : public Component {
  void Enabled() override;
  void Frame() override;

  float range = 3, speed = 2;
  bool isHorizontal = true;
  float phase = 0;

  FIELDS(MovingLopUI, Component, range, speed, isHorizontal)
};

// The same for a thing of the stage, from left to right in the world.
class MovingLoop : public Component {
  void Enabled() override;
  void Frame() override;

  float range = 3, speed = 2;
  float phase = 0;

  FIELDS(MovingLoop, Component, range, speed)
};

class RotationLoop : public Component {
  void Started() override;

  float timePerLoop = 10;

  FIELDS(RotationLoop, Component, timePerLoop)
};

// Springs to its size whenever it comes, a moment after the others.
class Arrival : public Component {
  void Created() override { fullScale = Owner().scale; }
  void Enabled() override;

  float delay = 0;
  Vec2 fullScale;

  FIELDS(Arrival, Component, delay)
};

// Fades and comes back, as a lamp breathes.
class OpacityLoop : public Component {
  void Started() override;

  float lowest = 0.4f, timePerLoop = 2;

  FIELDS(OpacityLoop, Component, lowest, timePerLoop)
};

// Grows and shrinks with every beat.
class ImageScaleTick : public Component, public BeatTickReceiver {
 public:
  void Tick(int bpm) override;

 private:
  void Created() override { startScale = Owner().scale; }

  Vec2 scale{1.1f, 1.1f};
  float time = 0.5f;  // to grow, and again to shrink
  Vec2 startScale;

  FIELDS(ImageScaleTick, Component, scale, time)
};

}  // namespace quorvel
