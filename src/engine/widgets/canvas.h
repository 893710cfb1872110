// The root of a tree of widgets.
#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/seen_places.h"
#include "engine/widgets/rect_transform.h"

namespace engine {

// Fills the screen and is drawn over the world by a camera of its own, or stands in the world as a thing
// there.
class Canvas : public RectTransform {
 public:
  int depth = 0;         // among canvases on the screen, the highest covers the others
  bool inWorld = false;  // its size is then `sizeDelta`, in units of the world
  // The size that the screen was designed for. The canvas keeps it as far as the screen's shape allows: its
  // width with `match` 0, its height with 1, something between otherwise. Zero: one unit is one pixel of the
  // screen.
  Vec2 reference;
  float match = 0.5f;
  // An upright design that keeps its height stands in the middle of a wide screen; others are laid out anew.
  bool StaysUpright() const { return match == 1 && reference.x < reference.y; }

  float Scale() const;  // pixels of the reported screen for each unit
  float Length(Axis axis) const override;
  static const std::vector<Canvas*>& InWorld();  // the active ones

 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override;

  FIELDS(Canvas, RectTransform, depth, inWorld, reference, match)
};

}  // namespace engine
