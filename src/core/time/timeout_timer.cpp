/*
 * Passes the seconds of each frame to the running timers, which add them up and call their
 * listeners once the duration is exceeded.
 */
#include "core/time/timeout_timer.h"

#include "core/debug_log.h"
#include "core/time/time_helper.h"
#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(TimerController)

void TimeoutTimer::Fire() {
  if (listeners.empty()) return;
  DebugLog::Log("TIME OUT! ", duration, " ", elapsed);
  // A copy, since an action may add a listener and so move the list.
  for (auto& action : std::vector(listeners)) action();
}

void TimeoutTimer::Tick(float seconds) {
  elapsed += seconds;
  if (elapsed > duration) Fire();
}

void OneShotTimeoutTimer::Tick(float seconds) {
  elapsed += seconds;
  // Neither Start nor Reset clears fired.
  if (elapsed > duration && !std::exchange(fired, true)) Fire();
}

void RepeatingTimeoutTimer::Tick(float seconds) {
  elapsed += seconds;
  if (elapsed <= duration) return;
  // The excess is dropped: 1.2 seconds of 1 leave 0.
  elapsed = 0;
  Fire();
}

void WallClockTimeoutTimer::Start() {
  TimeoutTimer::Start();
  startTime = TimeHelper::GetNow();
}

void WallClockTimeoutTimer::Tick(float) {
  // The base class adds the whole span since the start, so the last one must go first.
  elapsed = 0;
  OneShotTimeoutTimer::Tick(std::chrono::duration<float>(TimeHelper::GetNow() - startTime).count());
}

TimerController::Timer TimerController::Wait(float seconds, std::function<void()> then) {
  const auto timer = std::make_shared<OneShotTimeoutTimer>(seconds);
  timer->AddListener(std::move(then));
  timer->Start();
  AddTimer(timer);
  return timer;
}

void TimerController::Frame() {
  // By index, because a listener may add timers.
  for (std::size_t i = 0; i < timers.size(); ++i)
    if (const Timer timer = timers[i]; timer->IsRunning()) timer->Tick(Time().step);  // it may remove itself
}

}  // namespace quorvel
