// Holds its object and all below it together: one opacity, one colour, one place in the order, and nothing
// shown outside the object's area if it clips.
#pragma once
#include "engine/draw/painter.h"

namespace engine {

class Group : public Visual {  // `order` lifts everything below
 public:
  float opacity = 1;
  Color color;
  bool clips = false;
  bool touchable = true;  // otherwise fingers fall through all of it

  void Prepare(Painter& painter) override;
  void Draw(Painter&) override {}

  FIELDS(Group, Visual, opacity, color, clips, touchable)
};

}  // namespace engine
