#include "players_time.h"

#include "clock.h"
#include "object.h"

namespace engine {

REGISTER(PlayersTime)

bool PlayersTime::Rules(const Entity* who) {
  auto* object = dynamic_cast<const Object*>(who);
  if (auto* component = dynamic_cast<const Component*>(who)) object = &component->Owner();
  return object && object->InParents<PlayersTime>();
}

// One only has to look where the two clocks differ.
float PlayersTime::StepOf(const Entity* who) {
  const Clock& clock = Time();
  return clock.step == clock.unscaledStep || !Rules(who) ? clock.step : clock.unscaledStep;
}

}  // namespace engine
