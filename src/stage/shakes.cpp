#include "stage/shakes.h"

#include "engine/draw/camera.h"
#include "engine/objects/random.h"

namespace quorvel {

REGISTER(CameraShake, Shake)
REGISTER(ECCameraShake)
REGISTER(ECCameraShakeCaller)
REGISTER(ShakeRandom)

// The place to return to is that before the first of two shakes that meet.
static void ShakeAnew(const Ref<Object>& what, Component& by, float strength, float seconds) {
  if (!what || seconds <= 0) return;
  const Ref<Entity> owner(by);
  Tweens::Finish(owner);
  ShakePosition(what, strength, seconds).For(owner);
}

void CameraShake::Created() {
  Singleton::Created();
  if (camTransform) return;
  LogWarning("[CameraShake] camTransform no assigned! Will be taken the MainCamera's transform.");
  if (auto camera = Camera::Main()) camTransform = camera->Owner();
}

void CameraShake::Shake(float duration) {
  if (decreaseFactor > 0) ShakeAnew(camTransform, *this, shakeAmount * duration, duration / decreaseFactor);
}

void ECCameraShake::ShakeAll(float duration, float amount) {
  for (auto& each : World::The().ActiveScene().AllInChildren<ECCameraShake>())
    if (each->decreaseFactor > 0)
      ShakeAnew(each->camTransform ? each->camTransform : Ref<Object>(each->Owner()), *each, amount,
                duration / each->decreaseFactor);
}

void ShakeRandom::Started() {
  constexpr int times = 1000;
  Sequence(this)
      .Wait(Dice().Float(minTime, maxTime))
      .Then(ShakeTurn(*this, strengthRotate.z, timeShake))
      .Loop(times);
}

}  // namespace quorvel
