// Something that a stage does at a moment of its song, beside what the chart plans.
#pragma once
#include "core/do_trigger.h"

namespace quorvel {

// Counts the seconds since a stage or a scene has come. Triggers that name it go by them, too, so that
// something happens on a stage that waits for its song.
class TimeLevelLoadTriggerManager : public Component {
 public:
  float Seconds() const;

  FIELDS(TimeLevelLoadTriggerManager, Component)

 private:
  void Created() override;

  double born_ = 0;
};

class TimeMusicTrigger : public Component {
 public:
  void CheckAndTrigger(float time);       // once, when the song has passed its moment
  void DebugCheckAndTrigger(float time);  // after a jump in the song; what lies ahead may happen again
  void SkipAll(float time);               // what has passed by then never happens
  float TimeTrigger() const { return timeTrigger; }

  float timeTrigger = 0;  // seconds of the song
  std::vector<Ref<DoTrigger>> listTrigger;
  int numTriggerRandom = 0;  // so many of them, by chance; 0: all, in their order
  Ref<TimeLevelLoadTriggerManager> timeLevelLoadTriggerManager;

  FIELDS(TimeMusicTrigger, Component, timeTrigger, listTrigger, numTriggerRandom, timeLevelLoadTriggerManager)

 private:
  void Frame() override;

  bool isTriggered = false;
};

}  // namespace quorvel
