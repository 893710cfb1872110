/*
 * Keeps a value between two ends and places handle and filling to match. Finger and keys both go
 * through Set, which tells onChange only of a real change.
 */
#include "slider.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER(Slider, SetValue)

void Slider::Set(float wanted, bool tell) {
  if (std::isnan(wanted)) return;
  if (wholeNumbers) wanted = std::round(wanted);
  // The ends may be given in reverse. Clamping follows rounding, so an end of 2.5 stays reachable
  // with whole numbers.
  wanted = std::clamp(wanted, std::min(from, to), std::max(from, to));
  if (wanted == value) return;
  value = wanted;
  ShowParts();
  if (tell) onChange(value);
}

// The middle of the handle follows the finger, and reaches both ends before the finger does.
void Slider::Move(const Finger& finger) {
  if (!usable) return;
  Axis axis = upright ? Axis::y : Axis::x;
  Rect area = Area();
  float rim = handle ? handle->Length(axis) / 2 : 0;
  // With a width of 300 and a handle of 40, the middle travels 260: a finger at 150 gives half.
  float length = On(axis, {area.width, area.height}) - 2 * rim;
  float along = On(axis, finger.at - Vec2(area.x, area.y)) - rim;
  if (length > 0) Set(from + (to - from) * std::clamp(along / length, 0.f, 1.f));
}

void Slider::Up(const Finger&, bool) {
  if (usable) onRelease(value);
}

bool Slider::Steer(Vec2 way) {
  const float along = On(upright ? Axis::y : Axis::x, way);
  if (along == 0 || !usable) return false;
  const float least = wholeNumbers ? 1.f : 0.f, ownStep = std::max(std::abs(to - from) / 20, least);
  Set(value + along * (step > 0 ? step : ownStep) * (to < from ? -1.f : 1.f));
  // A key has no finger to lift, so each press counts as settled, even at an end.
  onRelease(value);
  return true;
}

void Slider::ShowParts() {
  float part = Part();
  auto along = [&](Vec2& v) -> float& { return upright ? v.y : v.x; };
  // Moving the pivot along with the anchors keeps the handle inside at both ends.
  if (handle) along(handle->anchorMin) = along(handle->anchorMax) = along(handle->pivot) = part;
  if (filled) along(filled->anchorMax) = part;
}

}  // namespace engine
