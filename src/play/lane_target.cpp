/*
 * Answers presses with tweens and picture swaps, which may overlap since light, punch and splash
 * each work on something of their own.
 */
#include "play/lane_target.h"

#include <algorithm>

#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(LaneTarget, Hit, Hold, Miss, Splash)

void LaneTarget::Created() {
  light->color.a = 0;
  splash->SetOn(false);
}

void LaneTarget::Hit() {
  Hold(true);
  Hold(false);
  // A punch still under way is completed first, so that quick presses do not build on a
  // half-changed scale.
  Tweens::Finish(target);
  PunchScale(target, {0.08f, 0.08f}, 0.2f);
}

void LaneTarget::Hold(bool isHeld) {
  Tweens::Stop(light);
  if (isHeld)
    light->color.a = 1;
  else
    FadeTo(light, 0, 0.25f);
}

void LaneTarget::Miss() {
  target->picture = pressed;
  After(0.12f, [this] { target->picture = idle; });
  Tweens::Finish(target);
  PunchScale(target, {-0.1f, -0.1f}, 0.15f);
}

void LaneTarget::Splash() {
  if (splashFrames.empty()) return;
  // An older splash would otherwise keep setting pictures and hide this one early.
  Tweens::Stop(splash);
  splash->SetOn(true);
  int last = int(splashFrames.size()) - 1;
  Change(splash, 0, last, 0.25f, [this](int frame) {
    splash->picture = splashFrames[std::size_t(frame)];
  }).Ended(this, [this] { splash->SetOn(false); });
}

}  // namespace quorvel
