#include "ui/widgets/logic_trigger.h"

namespace quorvel {

REGISTER(LogicTrigger)

void LogicTrigger::Raise(Event<>& event) {
  if (delayTime_5_3 <= 0) return event();
  After(delayTime_5_3, [&event] { event(); });  // the event is a part of this component, as the wait is
}

}  // namespace quorvel
