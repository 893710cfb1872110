/*
 * Moves an object between its rest state and an away state. Showing, hiding and resetting all go
 * through Go, which stops the running tween and starts the one that Way picks for the type.
 */
#include "ui/widgets/show_animation.h"

#include "engine/draw/painter.h"

namespace quorvel {

REGISTER(ShowAnimation, PlayEntrance, HideAnimation)
REGISTER(ShowAnimationTranform)

void ShowAnimation::Created() {
  // The rest state has to be recorded before Go puts the object away, or later entrances would end
  // at the away state.
  restScale = Owner().scale;
  DefaultPosition = Owner().position.Flat();
  Go(false, 0, 0);
}

void ShowAnimation::Disabled() { Go(false, 0, 0); }
void ShowAnimation::PlayEntrance() { Go(true, timeAnim, delayTime); }
void ShowAnimation::HideAnimation() { Go(false, timeAnim, 0); }

void ShowAnimation::Go(bool in, float seconds, float delay) {
  Tweens::Stop(this);
  if (showAnimType == ShowAnimationType::FADE && !Owner().Get<Visual>()) return;
  // A shake has no away state, so there is nothing to play on the way out.
  if (showAnimType == ShowAnimationType::SHAKE && !in) return;
  Tween way = Way(in, seconds).For(*this).After(delay);
  if (GoesOnInPause()) way.Unscaled();
}

Tween ShowAnimation::Way(bool in, float seconds) {
  // The factor counts only on the way out: with maxZoom 5, an object of scale 2 goes to 10, and
  // the way in leads back to 2.
  const auto zoom = [&](float away) { return ScaleTo(*this, restScale * (in ? 1 : away), seconds); };
  const auto x = [&](float away) { return MoveXTo(*this, DefaultPosition.x + (in ? 0 : away), seconds); };
  const auto y = [&](float away) { return MoveYTo(*this, DefaultPosition.y + (in ? 0 : away), seconds); };
  switch (showAnimType) {
    case ShowAnimationType::ZOOM_IN: return zoom(maxZoom);
    case ShowAnimationType::ZOOM_OUT: return zoom(minZoom);
    case ShowAnimationType::SHAKE: return ShakeTurn(*this, 10, seconds, 10, 45);
    case ShowAnimationType::MOVE_FROM_BOTTOM: return y(-maxHeight);
    case ShowAnimationType::MOVE_FROM_TOP: return y(maxHeight);
    case ShowAnimationType::MOVE_FROM_LEFT: return x(-maxWidth);
    case ShowAnimationType::MOVE_FROM_RIGHT: return x(maxWidth);
    case ShowAnimationType::FADE: break;
  }
  return FadeTo(Owner().Get<Visual>(), in ? 1 : 0, seconds);
}

}  // namespace quorvel
