// The splash of a perfect hit, in the colour of its lane. One that shows a hold stays until that has ended;
// then it goes back to its pool by itself.
#pragma once
#include "core/do_trigger.h"
#include "core/object_pool.h"
#include "engine/motion/particles.h"

namespace quorvel {

class TouchEffect : public PoolItemComponent {
 public:
  using Triggers = std::vector<Ref<DoTrigger>>;

  void Play(int lane);
  void PlayLongStart(int lane);
  void PlayLongEnd(int lane);
  void Stop(int lane);
  void SetColorId(int lane);
  void SetEffectDirection(bool reversed);

  Ref<Particles> particle;
  std::vector<Color> colorLane;
  Triggers listTrigger;  // one for each lane, or eight: two for each, which take turns by chance
  Triggers listTriggerLongStart, listTriggerLongEnd, listTriggerStop;
  float time = 1;              // seconds that it is seen
  std::string id = "default";  // of the look; each has a pool of its own

  FIELDS(TouchEffect, PoolItemComponent, particle, colorLane, listTrigger, listTriggerLongStart,
         listTriggerLongEnd, listTriggerStop, time, id)

 private:
  void Frame() override;
  void StayFor(float seconds);

  double end_ = 0;
  bool isHeld_ = false;
};

}  // namespace quorvel
