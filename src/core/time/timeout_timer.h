// Waits for what may never come: an answer, a foe. Whoever waits makes a timer, gives it to a TimerController
// of its scene, and starts it.
#pragma once
#include <functional>
#include <memory>

#include "core/date_time.h"
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

// Tells of it in every frame until it is stopped.
class TimeoutTimer {
 public:
  explicit TimeoutTimer(float duration) : duration(duration) {}
  virtual ~TimeoutTimer() = default;
  TimeoutTimer(const TimeoutTimer&) = delete;  // its listeners may know it

  virtual void Start() { running = true; }  // goes on where it was stopped
  void Stop() { running = false; }
  void Reset() { elapsed = 0; }
  bool IsRunning() const { return running; }
  virtual void Tick(float seconds);
  void AddListener(std::function<void()> action) { listeners.push_back(std::move(action)); }

 protected:
  void Fire();

  float duration, elapsed = 0;

 private:
  bool running = false;
  std::vector<std::function<void()>> listeners;
};

// Tells of it once, whatever follows.
class OneShotTimeoutTimer : public TimeoutTimer {
 public:
  using TimeoutTimer::TimeoutTimer;
  void Tick(float seconds) override;

 private:
  bool fired = false;
};

// Begins anew each time.
class RepeatingTimeoutTimer : public TimeoutTimer {
 public:
  using TimeoutTimer::TimeoutTimer;
  void Tick(float seconds) override;
};

// Counts from its last start by the clock, also while the game is away. Tells of it once.
class WallClockTimeoutTimer : public OneShotTimeoutTimer {
 public:
  using OneShotTimeoutTimer::OneShotTimeoutTimer;
  void Start() override;
  void Tick(float seconds) override;

 private:
  DateTime startTime;
};

// Tells its value once, when its time is over.
template <class Value>
class TimedValueEvent : public OneShotTimeoutTimer {
 public:
  TimedValueEvent(float duration, Value value) : OneShotTimeoutTimer(duration), value(std::move(value)) {
    TimeoutTimer::AddListener([this] { listeners(this->value); });
  }

  void AddListener(Ref<Entity> host, std::function<void(const Value&)> handler) {
    listeners.Add(host, std::move(handler));
  }
  void RemoveListener(Ref<Entity> host) { listeners.Remove(host); }

 private:
  Value value;
  Event<const Value&> listeners;
};

class TimerController : public Component {
 public:
  using Timer = std::shared_ptr<TimeoutTimer>;
  void AddTimer(Timer timer) { timers.push_back(std::move(timer)); }
  Timer Wait(float seconds, std::function<void()> then);  // from now on, and once
  void RemoveTimer(const Timer& timer) { std::erase(timers, timer); }

  FIELDS(TimerController, Component)

 private:
  void Frame() override;

  std::vector<Timer> timers;
};

}  // namespace quorvel
