/*
 * Moves, turns, scales and fades objects. The two swinging components compute their place from the
 * clock on each frame, while the others hand the work to tweens when they start, become enabled or
 * receive a beat.
 */
#include "ui/widgets/motion_loops.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "engine/objects/random.h"

namespace quorvel {

REGISTER(MovingLopUI)
REGISTER(MovingLoop)
REGISTER(RotationLoop)
REGISTER(Arrival)
REGISTER(OpacityLoop)
REGISTER(ImageScaleTick, Tick)

static float Swing(float range, float speed, float phase) {
  return range * float(std::cos((Time().now + phase) * speed));
}

void MovingLopUI::Enabled() {
  // Swing multiplies the phase by speed again, so dividing here leaves a shift of at most 1 radian
  // at any speed.
  phase = Dice().Float(0, 1) / speed;
  if (Dice().Chance(0.5f)) speed = -speed;
}

void MovingLopUI::Frame() {
  (isHorizontal ? Owner().position.x : Owner().position.y) = Swing(range, speed, phase);
}

void MovingLoop::Enabled() { phase = Dice().Float(0, 1) / speed; }

void MovingLoop::Frame() {
  const Placement parent = Owner().Parent()->WorldPlacement(), here = Owner().WorldPlacement();
  // The swing goes around x = 0 of the world, not around where the object stood; the inverse
  // brings that point into the parent's space.
  const Vec2 at = parent.Inverse()({Swing(range, speed, phase), here.y});
  Owner().position = Vec3(at, Owner().position.z);
}

void RotationLoop::Started() { TurnBy(*this, 360, timePerLoop).With(Ease::linear).Loop(); }

// Never from nothing: fingers reach it at once.
void Arrival::Enabled() {
  constexpr float first = 0.7f, time = 0.35f;
  Tweens::Stop(*this);
  Owner().scale = fullScale * first;
  ScaleTo(*this, fullScale, time).After(delay).With(Ease::outBack).Unscaled();
}

void OpacityLoop::Started() {
  // Half the time for each way: with 2 seconds, 1 down and 1 back.
  FadeTo(Owner().Get<Visual>(), lowest, timePerLoop / 2).With(Ease::inOutSine).ThereAndBack();
}

void ImageScaleTick::Tick(int) {
  Tweens::Stop(*this);
  // A beat may interrupt the last pulse, so each starts from the rest size.
  Owner().scale = startScale;
  Sequence(*this).Then(ScaleTo(*this, scale, time)).Then(ScaleTo(*this, startScale, time));
}

}  // namespace quorvel
