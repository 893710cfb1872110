// After-images of a singer who is on fire: again and again a still of it rises and fades.
#pragma once
#include "core/object_pool.h"
#include "engine/motion/figure.h"

namespace quorvel {

class EchoFX : public Component {
 public:
  void EchoFor(float seconds);  // and then it rests again

  Ref<Figure> subject;      // none: that of its own object
  float timeBtwSpawns = 0;  // seconds
  float timeExist = 0;
  Color colorChange;
  float scaleTarget = -1;               // times the subject's own size; -1: it stays
  Vec2 relativePositionTarget;          // where to, in the singer's parent
  float timeScale = -1, timeMove = -1;  // seconds; -1: as long as it exists
  MaterialPtr material;                 // none: the subject's

  FIELDS(EchoFX, Component, subject, timeBtwSpawns, timeExist, colorChange, scaleTarget, timeScale, timeMove,
         relativePositionTarget, material)

 private:
  void Created() override;
  void Frame() override;
  void Spawn();
  Ref<Object> Take();

  ObjectPool pool;
  float spawnTimer = 0;
  RoutineHandle ending_;
};

}  // namespace quorvel
