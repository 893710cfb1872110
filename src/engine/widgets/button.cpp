/*
 * Turns what one finger does into a tap and shows it. Down, Move and Up keep the finger and the
 * pressed state, Frame lets a spring follow that state, and Prepare and Draw read the spring to
 * shrink, shift or brighten the button.
 */
#include "button.h"

#include <algorithm>

#include "engine/objects/clock.h"
#include "engine/widgets/reach.h"

namespace engine {

REGISTER(Button, Tap, SetUsable)

void Button::Tap() {
  if (!usable) return;
  anyTap(*this);
  onTap();
}

void Button::Down(const Finger& finger) {
  if (finger_ != nobody || !usable) return;
  finger_ = finger.id;
  pressed_ = true;
}

void Button::Move(const Finger& finger) {
  if (finger.id == finger_) pressed_ = ReachOf(*this).Contains(finger.at);
}

void Button::Up(const Finger& finger, bool inside) {
  if (finger.id != finger_) return;
  // Forgets the finger first, so that handlers of the tap already find the button released.
  Lost();
  if (inside) Tap();
}

void Button::Lost() {
  finger_ = nobody;
  pressed_ = false;
}

void Button::Disabled() {
  Lost();
  sunk_ = speed_ = 0;
}

// A spring that is quick enough for the shortest tap to be seen, and swings a little when let go.
void Button::Frame() {
  constexpr float larger = 0.03f;  // under the mouse
  const bool isPointed = usable && pressedScale < 1 && pointed == Ref<Widget>(*this);
  // Negative, as pressedScale is below 1 here: with 0.93 it is 0.03 / -0.07, about -0.43, which
  // Prepare turns into a scale of 1.03.
  const float goal = pressed_ ? 1 : isPointed ? larger / (pressedScale - 1) : 0;
  if (sunk_ == goal && speed_ == 0) return;
  constexpr float stiffness = 1200, friction = 38;
  // With steps beyond about 0.034 this spring would swing ever wider instead of settling.
  float step = std::min(Time().unscaledStep, 0.03f);
  speed_ += ((goal - sunk_) * stiffness - speed_ * friction) * step;
  sunk_ += speed_ * step;
  // Coming to rest exactly on the goal is what lets the early return above take effect.
  if (std::abs(goal - sunk_) < 0.01f && std::abs(speed_) < 0.1f) sunk_ = goal, speed_ = 0;
}

void Button::Prepare(Painter& painter) {
  if (auto image = Owner().Get<Image>())
    image->ShowInstead(!usable ? lockedPicture : pressed_ ? pressedPicture : nullptr);
  if (!usable && !lockedPicture) painter.Tint(lockedColor);
  if (sunk_ == 0) return;
  float scale = 1 + (pressedScale - 1) * sunk_;
  Vec2 middle = Area().Center();
  // Scales about the middle: with the middle at 100 and a scale of 0.93, 7 + 93 is 100 again.
  painter.Move(Placement::Of(middle * (1 - scale) + pressedShift * sunk_, 0, {scale, scale}));
}

// Lighter under the mouse: its picture shines on itself.
void Button::Draw(Painter& painter) {
  const auto image = Owner().Get<Image>();
  if (sunk_ >= 0 || !image) return;
  constexpr float light = 0.12f;
  // Borrows the image's own color for one faint extra pass; it has to be put back below.
  const Color color = std::exchange(image->color, image->color.WithAlpha(image->color.a * light));
  painter.Glow(true);
  image->Draw(painter);
  image->color = color;
}

}  // namespace engine
