#include "stage/shakes.h"

#include <fmt/format.h>

#include "engine/draw/camera.h"
#include "engine/objects/random.h"

namespace quorvel {

REGISTER(CameraShake, Shake)
REGISTER(ECCameraShake)
REGISTER(ECCameraShakeCaller)
REGISTER(ShakeRandom)

std::string ShakeOf(const Object& what, Trembling how) {
  return fmt::format("Shake {} {}", fmt::ptr(&what), int(how));
}

Tween ShakeAnew(Object& what, Trembling how, float strength, float seconds) {
  const std::string name = ShakeOf(what, how);
  Tweens::Finish(name);
  switch (how) {
    case Trembling::turn: return ShakeTurn(what, strength, seconds).Named(name);
    case Trembling::size: return ShakeScale(what, strength, seconds).Named(name);
    default: return ShakePosition(what, strength, seconds).Named(name);
  }
}

void EndShakes(Object& what) {
  for (auto how : {Trembling::place, Trembling::turn, Trembling::size}) Tweens::Finish(ShakeOf(what, how));
}

static void Rattle(const Ref<Object>& what, Component& by, float strength, float seconds) {
  if (what && seconds > 0) ShakeAnew(*what, Trembling::place, strength, seconds).For(by);
}

void CameraShake::Created() {
  Singleton::Created();
  if (camTransform) return;
  LogWarning("[CameraShake] camTransform no assigned! Will be taken the MainCamera's transform.");
  if (auto camera = Camera::Main()) camTransform = camera->Owner();
}

void CameraShake::Shake(float duration) {
  if (decreaseFactor > 0) Rattle(camTransform, *this, shakeAmount * duration, duration / decreaseFactor);
}

void ECCameraShake::ShakeAll(float duration, float amount) {
  for (auto& each : World::The().ActiveScene().AllInChildren<ECCameraShake>())
    if (each->decreaseFactor > 0)
      Rattle(each->camTransform ? each->camTransform : Ref<Object>(each->Owner()), *each, amount,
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
