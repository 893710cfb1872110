/*
 * Sizes a rectangle to its label, measuring the height at the width that Length gives, parent's
 * share included.
 */
#include "text_rect.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/label.h"

namespace engine {

REGISTER(TextRect)

float TextRect::OwnLength(Axis axis) const {
  if (axis == Axis::y) return fitHeight ? Measure(Length(Axis::x)).y : sizeDelta.y;
  if (!fitWidth) return sizeDelta.x;
  // Rounded up, since the height is measured at this width and a fraction less could break a line.
  float width = std::ceil(Measure(0).x);
  return widest > 0 ? std::min(width, widest) : width;
}

Vec2 TextRect::Measure(float width) const {
  auto label = Owner().Get<Label>();
  if (!label) return {};
  if (last_.text != label->text || last_.letters != label->size || last_.width != width)
    last_ = {label->text, label->size, width, label->Measure(width)};
  return last_.size;
}

}  // namespace engine
