/*
 * A widget covers its object's anchored rectangle, or else a fixed square.
 */
#include "widget.h"

namespace engine {

Rect Widget::Area() const {
  const Anchoring* anchored = Owner().Anchored();
  return anchored ? anchored->Area() : Rect(-50, -50, 100, 100);
}

REGISTER(Widget)

}  // namespace engine
