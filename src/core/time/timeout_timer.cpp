#include "core/time/timeout_timer.h"

#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(TimerController)

void TimerController::Frame() {
  for (std::size_t i = 0; i < timers.size(); ++i)
    if (const Timer timer = timers[i]; timer->IsRunning()) timer->Tick(Time().step);  // it may remove itself
}

}  // namespace quorvel
