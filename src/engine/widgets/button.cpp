#include "button.h"

#include <algorithm>

#include "engine/objects/clock.h"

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
  if (finger.id == finger_) pressed_ = Area().Contains(finger.at);
}

void Button::Up(const Finger& finger, bool inside) {
  if (finger.id != finger_) return;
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
  float goal = pressed_ ? 1 : 0;
  if (sunk_ == goal && speed_ == 0) return;
  constexpr float stiffness = 1200, friction = 38;
  float step = std::min(Time().unscaledStep, 0.03f);
  speed_ += ((goal - sunk_) * stiffness - speed_ * friction) * step;
  sunk_ += speed_ * step;
  if (std::abs(goal - sunk_) < 0.01f && std::abs(speed_) < 0.1f) sunk_ = goal, speed_ = 0;
}

void Button::Prepare(Painter& painter) {
  if (auto image = Owner().Get<Image>())
    image->ShowInstead(!usable ? lockedPicture : pressed_ ? pressedPicture : nullptr);
  if (!usable && !lockedPicture) painter.Tint(lockedColor);
  if (sunk_ == 0) return;
  float scale = 1 + (pressedScale - 1) * sunk_;
  Vec2 middle = Area().Center();
  painter.Move(Placement::Of(middle * (1 - scale) + pressedShift * sunk_, 0, {scale, scale}));
}

}  // namespace engine
