// Holds its object and all below it together: one opacity, one colour, one place in the order, and no more to
// be seen than its object's area if it clips. It works on the components after it, so it is the object's
// first.
#pragma once
#include "engine/draw/painter.h"

namespace engine {

class Group : public Visual {  // `order` lifts everything below
 public:
  float opacity = 1;
  Color color;
  bool clips = false;

  void Draw(Painter& painter) override;

  FIELDS(Group, Visual, opacity, color, clips)
};

}  // namespace engine
