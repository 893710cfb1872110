#include "group.h"

namespace engine {

REGISTER(Group)

void Group::Prepare(Painter& painter) {
  painter.Lift(order);
  painter.Tint(color.WithAlpha(color.a * opacity));
  if (const Anchoring* anchored = Owner().Anchored(); clips && anchored) painter.Clip(anchored->Area());
}

}  // namespace engine
