// After-images of a singer who is on fire: again and again a still of it rises and fades.
#pragma once
#include "core/object_pool.h"
#include "engine/motion/figure.h"

namespace quorvel {

class EchoFX : public Component {
 public:
  Ref<Figure> subject;
  float timeBtwSpawns = 0;  // seconds
  float timeExist = 0;
  Color colorChange;
  float scaleTarget = 1;  // times the subject's own size
  float timeScale = 0;
  Vec2 relativePositionTarget;  // where to, in the singer's parent
  MaterialPtr material;         // none: the subject's

  FIELDS(EchoFX, Component, subject, timeBtwSpawns, timeExist, colorChange, scaleTarget, timeScale,
         relativePositionTarget, material)

 private:
  void Frame() override;
  void Spawn();
  Ref<Object> Take();

  ObjectPool pool;
  float spawnTimer = 0;
};

}  // namespace quorvel
