// Lets designers bind calls to moments of an object's life.
#pragma once
#include "core/do_trigger.h"

namespace quorvel {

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
