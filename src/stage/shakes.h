// Things that tremble, and stand where they stood when that is over.
#pragma once
#include "core/singleton.h"
#include "engine/motion/tween.h"

namespace quorvel {

// One thing may tremble for many reasons. Each shake begins and ends where it rests: one that runs, whoever
// began it, comes to its end first.
enum class Trembling { place, turn, size };
std::string ShakeOf(const Object& what, Trembling how);  // the name of its tween
Tween ShakeAnew(Object& what, Trembling how, float strength, float seconds);
void EndShakes(Object& what);

// {"on": "/Shake", "do": "CameraShake.Shake", "with": 0.5}
class CameraShake : public Singleton<CameraShake> {
 public:
  void Shake(float duration);  // the longer, the stronger

  Ref<Object> camTransform;  // none: the main camera
  float shakeAmount = 0.7f;
  float decreaseFactor = 1;  // 2: over in half the time

  FIELDS(CameraShake, Component, camTransform, shakeAmount, decreaseFactor)

 private:
  void Created() override;
};

// All of these tremble together whenever a caller comes.
class ECCameraShake : public Component {
 public:
  static void ShakeAll(float duration, float amount);

  Ref<Object> camTransform;  // none: its own object
  float decreaseFactor = 1;

  FIELDS(ECCameraShake, Component, camTransform, decreaseFactor)
};

class ECCameraShakeCaller : public Component {
  void Started() override { ECCameraShake::ShakeAll(ProjectileShakeDuration, ProjectileShakeAmount); }

  float ProjectileShakeDuration = 0.08f, ProjectileShakeAmount = 0.1f;

  FIELDS(ECCameraShakeCaller, Component, ProjectileShakeDuration, ProjectileShakeAmount)
};

// Rattles from time to time.
class ShakeRandom : public Component {
  void Started() override;

  float minTime = 3, maxTime = 6;  // seconds between two times
  float timeShake = 1;
  Vec3 strengthRotate{0, 0, 70};  // degrees

  FIELDS(ShakeRandom, Component, minTime, maxTime, timeShake, strengthRotate)
};

}  // namespace quorvel
