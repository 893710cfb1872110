// Waits for what may never come: an answer, a foe. Whoever waits makes a timer, gives it to a TimerController
// of its scene, and starts it.
#pragma once
#include <memory>

#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class TimeoutTimer {
 public:
  explicit TimeoutTimer(float duration) : duration(duration) {}
  virtual ~TimeoutTimer() = default;

  void Start() { running = true; }  // goes on where it was stopped
  void Stop() { running = false; }
  bool IsRunning() const { return running; }
  virtual void Tick(float seconds) = 0;

 protected:
  float duration, elapsed = 0;

 private:
  bool running = false;
};

// Tells its value once, when its time is over.
template <class Value>
class TimedValueEvent : public TimeoutTimer {
 public:
  TimedValueEvent(float duration, Value value) : TimeoutTimer(duration), value(std::move(value)) {}

  void AddListener(Ref<Entity> host, std::function<void(const Value&)> handler) {
    listeners.Add(host, std::move(handler));
  }
  void RemoveListener(Ref<Entity> host) { listeners.Remove(host); }

  void Tick(float seconds) override {
    elapsed += seconds;
    if (fired || elapsed <= duration) return;
    fired = true;
    listeners(value);
  }

 private:
  Value value;
  bool fired = false;
  Event<const Value&> listeners;
};

class TimerController : public Component {
 public:
  using Timer = std::shared_ptr<TimeoutTimer>;
  void AddTimer(Timer timer) { timers.push_back(std::move(timer)); }
  void RemoveTimer(const Timer& timer) { std::erase(timers, timer); }

  FIELDS(TimerController, Component)

 private:
  void Frame() override;

  std::vector<Timer> timers;
};

}  // namespace quorvel
