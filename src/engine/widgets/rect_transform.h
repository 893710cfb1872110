// The rectangle of a widget.
#pragma once
#include "engine/objects/object.h"

namespace engine {

enum class Axis { x, y };
inline float On(Axis axis, Vec2 v) { return axis == Axis::x ? v.x : v.y; }

// A rectangle hangs on its parent's: each of its sides keeps its distance from an anchor, which is a place of
// the parent from (0, 0), the lower left corner, to (1, 1). With both anchors at one point the size is fixed,
// with anchors apart it grows with the parent. The object's position counts from the anchor to the pivot.
// Everything is worked out when asked, so code that moves a widget can measure it in the same line.
class RectTransform : public Component, public Anchoring {
 public:
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 sizeDelta{100, 100};  // what the size has beyond the distance of the anchors
  bool apart = false;        // a Flow above leaves it where its anchors say

  Vec2 Size() const { return {Length(Axis::x), Length(Axis::y)}; }
  void SetSize(Vec2 size) { sizeDelta += size - Size(); }
  Vec2 Anchor() const override;
  Rect Area() const override;
  void Stretch() override;

  virtual float Length(Axis axis) const;
  // Without the parent's part of it. A height may depend on the width, never the other way round.
  virtual float OwnLength(Axis axis) const { return On(axis, sizeDelta); }
  Vec2 Spread() const { return anchorMax - anchorMin; }

  // The rectangle of an object; none for one that is no widget.
  static const RectTransform* Of(const Object* object);

 protected:
  // How this rectangle places the ones right below it.
  virtual float LengthOf(const RectTransform& child, Axis axis) const;
  virtual Vec2 AnchorOf(const RectTransform& child) const;

  FIELDS(RectTransform, Component, anchorMin, anchorMax, pivot, sizeDelta, apart)
};

}  // namespace engine
