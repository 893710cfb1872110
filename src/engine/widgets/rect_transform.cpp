/*
 * Works out a rectangle on demand by asking upwards: each one asks its parent's LengthOf or
 * AnchorOf, and without a parent rectangle it falls back on its own length.
 */
#include "rect_transform.h"

namespace engine {

REGISTER(RectTransform)

// Only rectangles anchor objects, so this needs no search.
const RectTransform* RectTransform::Of(const Object* object) {
  return object ? static_cast<const RectTransform*>(object->Anchored()) : nullptr;
}

float RectTransform::Length(Axis axis) const {
  const RectTransform* parent = Of(Owner().Parent());
  return parent ? parent->LengthOf(*this, axis) : OwnLength(axis);
}

Vec2 RectTransform::Anchor() const {
  const RectTransform* parent = Of(Owner().Parent());
  return parent ? parent->AnchorOf(*this) : Vec2();
}

Rect RectTransform::Area() const {
  Vec2 size = Size();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void RectTransform::Stretch() {
  anchorMin = {0, 0};
  anchorMax = {1, 1};
  sizeDelta = {};
}

float RectTransform::LengthOf(const RectTransform& child, Axis axis) const {
  float spread = On(axis, child.Spread());
  // With no spread the parent's length is not asked for at all. A sizeDelta of -20 with spread 1
  // in a parent of 300 gives 280.
  return child.OwnLength(axis) + (spread == 0 ? 0 : spread * Length(axis));
}

Vec2 RectTransform::AnchorOf(const RectTransform& child) const {
  // Counted from the parent's pivot, the origin of its Area.
  return (child.anchorMin + child.Spread() * child.pivot - pivot) * Size();
}

}  // namespace engine
