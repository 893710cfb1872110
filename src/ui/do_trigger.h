// Something that a scene does at a certain moment: a sound, an animation, an event.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class DoTrigger : public Component {
 public:
  virtual void Trigger() {}

  FIELDS(DoTrigger, Component)
};

using Triggers = std::vector<Ref<DoTrigger>>;
inline void TriggerAll(const Triggers& triggers) {
  for (auto trigger : triggers)  // a copy: one of them may remove the next
    if (trigger) trigger->Trigger();
}

// Lets designers bind calls to moments of its object's life.
class LogicTrigger : public DoTrigger {
 public:
  void Trigger() override { Raise(OnTrigger); }

 protected:
  void Started() override { Raise(OnStart); }
  void Enabled() override { Raise(OnEnableEvent); }
  void Disabled() override { OnDisableEvent(); }
  void Destroyed() override { OnDestroyEvent(); }

  Event<> OnTrigger, OnStart, OnEnableEvent, OnDisableEvent, OnDestroyEvent;
  float delayTime_5_3 = 0;  // seconds before the first three, unless the object is inactive before

 private:
  void Raise(Event<>& event);

  FIELDS(LogicTrigger, DoTrigger, OnTrigger, OnStart, OnEnableEvent, OnDisableEvent, OnDestroyEvent,
         delayTime_5_3)
};

}  // namespace quorvel
