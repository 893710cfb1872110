// Something that a stage does at a moment of its song, beside what the chart plans.
#pragma once
#include "core/do_trigger.h"

namespace quorvel {

class TimeMusicTrigger : public Component {
 public:
  void CheckAndTrigger(float time);       // once, when the song has passed its moment
  void DebugCheckAndTrigger(float time);  // after a jump in the song; what lies ahead may happen again

  float timeTrigger = 0;  // seconds of the song
  std::vector<Ref<DoTrigger>> listTrigger;
  int numTriggerRandom = 0;  // so many of them, by chance; 0: all, in their order

  FIELDS(TimeMusicTrigger, Component, timeTrigger, listTrigger, numTriggerRandom)

 private:
  void Frame() override;

  bool isTriggered = false;
};

}  // namespace quorvel
