// Brings its object in whenever that appears: it grows, slides in or fades in.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/tween.h"

namespace quorvel {

// Where it comes from. A thing that zooms in shrinks to its size.
ENUM(ShowAnimationType, ZOOM_IN, ZOOM_OUT, SHAKE, MOVE_FROM_BOTTOM, MOVE_FROM_TOP, MOVE_FROM_LEFT,
     MOVE_FROM_RIGHT, FADE)

// For the interface: it goes on while the game is paused.
class ShowAnimation : public Component {
 public:
  void PlayEntrance();
  void HideAnimation();  // the same way back

  Vec2 DefaultPosition;  // where it comes to rest

  FIELDS(ShowAnimation, Component, showAnimType, timeAnim, delayTime, maxZoom, minZoom, maxWidth, maxHeight)

 private:
  void Created() override;
  void Enabled() override { PlayEntrance(); }
  void Disabled() override;
  virtual bool GoesOnInPause() const { return true; }
  void Go(bool in, float seconds, float delay);
  Tween Way(bool in, float seconds);

  ShowAnimationType showAnimType = ShowAnimationType::ZOOM_OUT;
  float timeAnim = 0.5f, delayTime = 0;  // seconds
  float maxZoom = 5, minZoom = 0;        // parts of its size
  float maxWidth = 3000, maxHeight = 3000;

  Vec2 restScale;
};

// For things of the world, whose time stands still in a pause.
class ShowAnimationTranform : public ShowAnimation {
  bool GoesOnInPause() const override { return false; }

  FIELDS(ShowAnimationTranform, ShowAnimation)
};

}  // namespace quorvel
