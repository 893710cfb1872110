// Stands up from the plane in which its object lies, with all below it: trees beside a road, a ball above it.
// There, y is its height, and a camera in perspective sees it as it does the plane.
#pragma once
#include "engine/draw/painter.h"

namespace engine {

class Standing : public Visual {
 public:
  void Prepare(Painter& painter) override { painter.StandUp(); }
  void Draw(Painter&) override {}

  FIELDS(Standing, Visual)
};

}  // namespace engine
