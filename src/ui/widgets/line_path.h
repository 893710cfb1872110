// A line through several points, such as the roads of a map.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/painter.h"

namespace quorvel {

class LinePath : public Visual {
 public:
  std::vector<Vec2> points;  // in the object's own space
  Color color;
  float width = 8;

  void Clear() { points.clear(); }
  void Draw(Painter& painter) override;

  FIELDS(LinePath, Visual, color, width)
};

}  // namespace quorvel
