/*
 * Flips a value by tap or code and swaps the two objects at once, while Frame lets the knob slide
 * after it.
 */
#include "switch.h"

#include <algorithm>

#include "engine/objects/clock.h"

namespace engine {

REGISTER(Switch, SetValue)

void Switch::Enabled() {
  // The knob starts at its goal, without sliding.
  slid_ = value ? 1 : 0;
  ShowParts();
}

void Switch::Set(bool to, bool tell) {
  if (value == to) return;
  value = to;
  ShowParts();
  if (tell) onChange(value);
}

void Switch::Tap() {
  if (!usable) return;
  // Set comes first, so Button::Tap already finds the new value.
  Set(!value);
  Button::Tap();
}

void Switch::Frame() {
  Button::Frame();
  constexpr float slideTime = 0.12f;
  float goal = value ? 1 : 0;
  if (slid_ == goal) return;
  float step = Time().unscaledStep / slideTime;
  // At most one step towards the goal, without overshooting it.
  slid_ = std::clamp(goal, slid_ - step, slid_ + step);
  ShowParts();
}

void Switch::ShowParts() {
  if (whenOn) whenOn->SetActive(value);
  if (whenOff) whenOff->SetActive(!value);
  if (!knob) return;
  knob->anchorMin.x = knob->anchorMax.x = slid_;
  knob->pivot.x = slid_;  // it stays inside at both ends
}

}  // namespace engine
