// Events with several listeners: run-time ones, and calls that a template binds.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "operation.h"

namespace engine {

// A list that may change while somebody walks it: the walker holds on to the list as it was.
template <class T>
class SharedList {
 public:
  std::shared_ptr<const std::vector<T>> Now() const { return items_; }  // none while it is empty
  const T* begin() const { return items_ ? items_->data() : nullptr; }
  const T* end() const { return items_ ? items_->data() + items_->size() : nullptr; }
  std::vector<T>& Change() {
    if (!items_)
      items_ = std::make_shared<std::vector<T>>();
    else if (items_.use_count() > 1)
      items_ = std::make_shared<std::vector<T>>(*items_);
    return *items_;
  }
  void Clear() { items_.reset(); }

 private:
  std::shared_ptr<std::vector<T>> items_;
};

// {"on": "/", "do": "Popup.Open", "with": 3} in a template. Without "with" the operation gets what the event
// tells, such as a slider's value.
struct BoundCall {
  Ref<Entity> target;
  const Operation* operation = nullptr;
  Argument argument;
};

// The kinds of values that an event hands on to such calls.
template <class T>
constexpr bool isNumber = std::is_same_v<T, int> || std::is_same_v<T, std::int64_t> ||
                          std::is_same_v<T, float> || std::is_same_v<T, double>;
template <class T>
constexpr bool isTold = isNumber<T> || std::is_same_v<T, bool> || std::is_same_v<T, std::string>;

class EventBase {
 public:
  SharedList<BoundCall> bound;      // from the template
  bool boundOn = true;              // switches only the template's calls
  const TypeInfo* tells = nullptr;  // the type of its first value; none if it has none to hand on

 protected:
  void CallBound(const Argument& told) const;
};

// Inside a catch block: logs who failed, where and why. The game goes on.
void LogFailure(const Entity* who, std::string_view where);

// Listeners are called in the order they were added; one that is added or removed meanwhile counts from the
// next call on. One whose host is gone is dropped; one that fails is logged and the others still run.
template <class... Args>
class Event : public EventBase {
 public:
  Event() { tells = TypeToTell<Args...>(); }
  Event(const Event& other) : EventBase(other) {}  // copies of a component start without run-time listeners
  Event& operator=(const Event& other) {
    EventBase::operator=(other);
    return *this;
  }

  void Add(Ref<Entity> host, std::function<void(Args...)> listener) {
    auto& listeners = listeners_.Change();
    if (listeners.size() == listeners.capacity()) std::erase_if(listeners, IsGone);  // rather than grow
    listeners.push_back({host, std::move(listener)});
  }
  void Remove(Ref<Entity> host) {
    std::erase_if(listeners_.Change(), [&](auto& listener) { return listener.host == host; });
  }
  void Clear() { listeners_.Clear(); }
  bool IsHeard() { return Living() && listeners_.begin() != listeners_.end(); }  // at run time

  void operator()(Args... args) {
    auto listeners = Living();  // before the bound calls, which may destroy whoever owns this event
    if (bound.begin() != bound.end()) CallBound(Told(args...));
    if (!listeners) return;
    for (auto& listener : *listeners) {
      if (!listener.host) continue;
      try {
        listener.call(args...);
      } catch (...) {
        LogFailure(listener.host.Get(), "listener");
      }
    }
  }

 private:
  template <class Value = void, class...>
  static constexpr const TypeInfo* TypeToTell() {
    if constexpr (isTold<std::remove_cvref_t<Value>>) return &typeInfo<std::remove_cvref_t<Value>>;
    return nullptr;
  }
  static Argument Told() { return {}; }
  template <class Value, class... Rest>
  static Argument Told(const Value& value, const Rest&...) {
    if constexpr (isNumber<Value>)
      return double(value);
    else if constexpr (isTold<Value>)
      return value;
    else
      return {};
  }

  struct Listener {
    Ref<Entity> host;
    std::function<void(Args...)> call;
  };

  static bool IsGone(const Listener& listener) { return !listener.host; }

  std::shared_ptr<const std::vector<Listener>> Living() {
    if (std::any_of(listeners_.begin(), listeners_.end(), IsGone)) std::erase_if(listeners_.Change(), IsGone);
    return listeners_.Now();
  }

  SharedList<Listener> listeners_;
};

}  // namespace engine
