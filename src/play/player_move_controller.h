// Lets a stick on the screen move something about the stage, between two corners.
#pragma once
#include "ui/widgets/joystick.h"

namespace quorvel {

class PlayerMoveController : public Component {
 public:
  bool canMove = true;

 private:
  void Frame() override;

  Ref<Joystick> inputControl;
  Ref<Object> target;
  float moveSpeed = 5;                                 // in a sixtieth of a second
  Ref<Object> boundaryTransform1, boundaryTransform2;  // lower left, upper right

  FIELDS(PlayerMoveController, Component, canMove, inputControl, target, moveSpeed, boundaryTransform1,
         boundaryTransform2)
};

}  // namespace quorvel
