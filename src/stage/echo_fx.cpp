/*
 * Leaves fading copies of a figure behind while the component is on. Frame counts the time between
 * them, Spawn makes a copy stand like the subject and starts its movement, growth and fading, and
 * the end of the fading gives the copy back to the pool for Take to use again.
 */
#include "stage/echo_fx.h"

#include "core/given.h"
#include "engine/motion/tween.h"
#include "engine/objects/routine_runner.h"

namespace quorvel {

REGISTER(EchoFX, EchoFor)

void EchoFX::Created() {
  if (!subject) subject = Owner().Get<Figure>();
}

void EchoFX::EchoFor(float seconds) {
  // A second call counts its time from now; the earlier timer would switch the effect off too
  // soon.
  if (ending_) ending_->Stop();
  SetOn(true);
  ending_ = After(seconds, [this] { SetOn(false); });
}

void EchoFX::Frame() {
  spawnTimer += Time().step;
  if (spawnTimer <= timeBtwSpawns) return;
  spawnTimer = 0;
  constexpr int most = 60;  // that fade at the same time
  // The timer is already back at zero, so with 60 in use this turn is left out, not made up for.
  if (subject && pool.InUse() < most) Spawn();
}

Ref<Object> EchoFX::Take() {
  if (auto free = pool.Get(false)) return free;
  Object& made = Object::Make("Echo", subject->Owner().Parent());
  made.Add<Figure>();
  // Has to be entered as in use, so that it counts towards the limit and can be returned later.
  pool.AddInUse(made);
  return made;
}

void EchoFX::Spawn() {
  const Object& singer = subject->Owner();
  Ref<Object> echo = Take();
  echo->layer = singer.layer;
  echo->position = singer.position;
  echo->rotation = singer.rotation;
  echo->scale = singer.scale;
  auto look = echo->Get<Figure>();
  look->StandLike(*subject);
  look->order = subject->order;
  echo->SetSiblingIndex(0);  // behind the singer, before everything further back
  look->color = colorChange;
  look->material = material ? material : subject->material;

  // Movement and growth last as long as the fading unless they have a time of their own.
  MoveBy(echo, relativePositionTarget, Given(timeMove).value_or(timeExist));
  if (const auto times = Given(scaleTarget))
    ScaleTo(echo, singer.scale * *times, Given(timeScale).value_or(timeExist));
  FadeTo(look, 0, timeExist).Ended(this, [this, echo] { pool.ReturnAndSetActive(echo, false); });
}

}  // namespace quorvel
