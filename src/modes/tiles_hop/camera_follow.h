// A camera that follows something along the road, softly.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/spring.h"
#include "engine/objects/object.h"

namespace quorvel::TilesHop {

class CameraFollow : public Component {
 private:
  void Started() override;
  void LateFrame() override;

  Ref<Object> target;
  float smoothDamp = 0.5f;  // seconds by which it comes behind
  float offset_ = 0, before_ = 0;
  Spring way_;

  FIELDS(CameraFollow, Component, target, smoothDamp)
};

// The same thing again and again beside the road, as far as the camera sees. What it has passed comes once
// more.
class RoadRow : public Component {
 private:
  void Created() override;
  void LateFrame() override;

  Ref<Object> camera, thing;
  int count = 10;
  float every = 10;  // units of the road
  std::vector<Ref<Object>> things_;

  FIELDS(RoadRow, Component, camera, thing, count, every)
};

}  // namespace quorvel::TilesHop
