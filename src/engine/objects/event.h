// Events with several listeners: run-time ones, and calls that a template binds.
#pragma once
#include <functional>

#include "reflect.h"

namespace engine {

class Component;

struct BoundCall {
  Ref<Component> target;
  const Operation* operation = nullptr;
  Argument argument;
  void Invoke() const;
};

class EventBase {
 public:
  std::vector<BoundCall> bound;  // from the template
  bool boundOn = true;           // switches only the template's calls

 protected:
  void InvokeBound() const {
    if (boundOn)
      for (auto calls = bound; auto& call : calls) call.Invoke();
  }
};

void ReportListener(const Entity* host, const std::exception& error);

// Listeners are called in the order they were added, over a snapshot. One whose host is gone is dropped;
// one that fails is logged and the others still run.
template <class... Args>
class Event : public EventBase {
 public:
  Event() = default;
  Event(const Event& other) : EventBase(other) {}  // copies of a component start without run-time listeners
  Event& operator=(const Event& other) {
    EventBase::operator=(other);
    return *this;
  }

  void Add(Ref<Entity> host, std::function<void(Args...)> listener) {
    listeners_.push_back({host, std::move(listener)});
  }
  void Remove(Ref<Entity> host) {
    std::erase_if(listeners_, [&](auto& l) { return l.host == host; });
  }
  void Clear() { listeners_.clear(); }
  void operator()(Args... args) {
    InvokeBound();
    std::erase_if(listeners_, [](auto& l) { return !l.host; });
    for (auto listeners = listeners_; auto& l : listeners) {
      try {
        if (l.host) l.call(args...);
      } catch (const std::exception& error) {
        ReportListener(l.host.Get(), error);
      }
    }
  }

 private:
  struct Listener {
    Ref<Entity> host;
    std::function<void(Args...)> call;
  };
  std::vector<Listener> listeners_;
};

}  // namespace engine
