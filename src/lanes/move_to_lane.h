// Something on the stage that slides to a lane: a runner, a cannon.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/ease.h"
#include "engine/objects/object.h"

namespace quorvel {

class MoveToLane : public Component {
 public:
  void MoveToLaneX(int lane);
  void MoveToTarget(const Ref<Object>& target);

  float timeMove = 0;
  Ease ease = Ease::linear;
  Vec3 isMoved{1, 0, 0};  // the directions in which it goes along: those above 0

  FIELDS(MoveToLane, Component, timeMove, ease, isMoved)
};

}  // namespace quorvel
