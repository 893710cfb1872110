// Shakes what its animator shows when a long shot begins, or whenever a stage says so:
//
//   {"on": "/Stage Camera", "do": "ECCameraShakeProjectile.ShakeCamera"}
#include "core/quorvel.h"
#include "engine/motion/animator.h"

namespace quorvel {

class ECCameraShakeProjectile : public Component {
 public:
  void ShakeCamera() {
    if (CamerShakeAnimator) CamerShakeAnimator->SetTrigger("CameraShakeTrigger");
  }

 private:
  Ref<Animator> CamerShakeAnimator;

  FIELDS(ECCameraShakeProjectile, Component, CamerShakeAnimator)
};

REGISTER(ECCameraShakeProjectile, ShakeCamera)

}  // namespace quorvel
