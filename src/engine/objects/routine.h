// Step routines: coroutines that the frame loop resumes.
#pragma once
#include <any>
#include <coroutine>
#include <cstring>
#include <exception>
#include <functional>
#include <string>
#include <utility>

#include "ref.h"

namespace engine {

// What a routine waits for. Plain data: nothing to destroy inside a co_await expression.
struct Wait {
  enum Kind : std::uint8_t { Frame, EndOfFrame, FixedStep, Seconds, RealSeconds, Until, Item } kind = Frame;
  float seconds = 0;
  bool (*test)(const void*) = nullptr;
  alignas(8) unsigned char captures[24] = {};
  bool Test() const { return test(captures); }
};
inline Wait NextFrame() { return {Wait::Frame}; }
inline Wait EndOfFrame() { return {Wait::EndOfFrame}; }
inline Wait NextFixedStep() { return {Wait::FixedStep}; }
inline Wait Seconds(float seconds) { return {Wait::Seconds, seconds}; }
inline Wait RealSeconds(float seconds) { return {Wait::RealSeconds, seconds}; }
template <class Test>
Wait Until(Test test) {
  static_assert(std::is_trivially_copyable_v<Test> && sizeof(Test) <= sizeof(Wait::captures),
                "Until: capture only this, references and numbers (at most three)");
  Wait wait{Wait::Until, 0,
            [](const void* captures) -> bool { return (*static_cast<const Test*>(captures))(); }};
  std::memcpy(wait.captures, &test, sizeof test);
  return wait;
}

class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine();

  // Runs to the next wait or item. False once the routine has ended. Errors come out as exceptions.
  bool Step();
  bool Ended() const { return !handle_ || handle_.done(); }
  // The item handed out last: the current one while the routine runs, the final one after its end.
  template <class T>
  const T* Item() const {
    return std::any_cast<T>(LastItem());
  }
  const std::any* LastItem() const;
  const Wait& CurrentWait() const;

  // while (co_await routine.Next()) ... : true at each item, false at the end; waits are waited for.
  auto Next() &;

 private:
  friend struct promise_type;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

struct Routine::promise_type {
  promise_type() = default;
  // A member routine ends when its own component is destroyed, whoever runs it.
  template <class First, class... Rest>
  explicit promise_type(First& first, Rest&...) {
    using Class = std::remove_reference_t<First>;  // g++ 12 deduces a reference for *this
    if constexpr (std::is_base_of_v<Entity, Class>) {
      self = static_cast<Class*>(&first);
      hasSelf = true;
    }
  }
  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  template <class T>
  std::suspend_always yield_value(T&& value) {
    static_assert(
        std::is_lvalue_reference_v<T> || !std::is_aggregate_v<T> || std::is_trivially_destructible_v<T>,
        "name the record first, then co_yield it: g++ 12 destroys an unnamed one twice");
    if constexpr (std::is_same_v<std::remove_cvref_t<T>, std::any>)
      item = std::forward<T>(value);
    else
      item.emplace<std::remove_cvref_t<T>>(std::forward<T>(value));
    itemIsCurrent = true;
    entered = false;
    wait = {Wait::Item};
    return {};
  }

  struct Pause {
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    void await_resume() const noexcept {}
  };
  struct Nested {
    promise_type* parent;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    bool await_resume() const {  // true: an item, false: the end
      if (!parent->childEnded) return true;
      parent->owned = {};
      if (parent->childError) std::rethrow_exception(std::exchange(parent->childError, nullptr));
      return false;
    }
  };
  struct NextItem {
    Routine* routine;
  };

  Pause await_transform(const Wait& next) {
    wait = next;
    itemIsCurrent = entered = false;
    return {};
  }
  Nested await_transform(Routine&& routine) {
    owned = std::move(routine);
    return Enter(owned, false);
  }
  Nested await_transform(Routine& routine) { return Enter(routine, false); }
  Nested await_transform(NextItem next) { return Enter(*next.routine, true); }
  Nested Enter(Routine& routine, bool stopAtItems) {
    child = routine.handle_;
    drivesItems = stopAtItems;
    childEnded = !child || child.done();
    if (childEnded) child = {};
    itemIsCurrent = false;
    entered = true;
    return {this};
  }

  void LeaveChild(bool ended, std::exception_ptr childsError) {
    child = {};
    childEnded = ended;
    childError = childsError;
  }

  Wait wait;
  std::any item;
  bool itemIsCurrent = false;
  bool hasSelf = false;
  bool drivesItems = false;
  bool childEnded = false;
  bool entered = false;  // stands at a nested routine, not at a wait
  Handle child;          // the nested routine that runs now
  Routine owned;         // keeps a nested temporary alive, so no temporary lives across a wait
  Ref<Entity> self;
  std::exception_ptr error, childError;
};

inline auto Routine::Next() & { return promise_type::NextItem{this}; }
inline const std::any* Routine::LastItem() const {
  if (!handle_) return nullptr;
  auto& promise = handle_.promise();
  return promise.itemIsCurrent || handle_.done() ? &promise.item : nullptr;
}

// ---- rules of routine parameters, checked by the compiler ----
namespace rules {
template <class T>
constexpr bool byValue =
    !std::is_reference_v<T> &&
    (!std::is_pointer_v<T> || std::is_same_v<T, const char*>)&&!std::is_same_v<T, std::string_view>;
// g++ 12 destroys an unnamed value twice when a class without constructors is made in a co_await statement.
template <class T>
constexpr bool hasConstructor = !std::is_aggregate_v<T> || std::is_trivially_destructible_v<T>;
template <class T>
constexpr bool hasConstructor<T&> = true;
// The first parameter may be the implicit object: a changeable object of a complete class of ours.
// (A lambda's class is still incomplete here, so lambdas are refused: their captures would dangle.)
template <class T>
constexpr bool first = byValue<T>;
template <class T>
  requires std::is_class_v<T> && (!std::is_const_v<T>)
constexpr bool first<T&> = requires { sizeof(T); } && !requires { typename T::value_type; } &&
                           !requires { typename T::result_type; };
}  // namespace rules

}  // namespace engine

template <class... Args>
struct std::coroutine_traits<engine::Routine, Args...> {
  using promise_type = engine::Routine::promise_type;
};
template <class First, class... Rest>
struct std::coroutine_traits<engine::Routine, First, Rest...> {
  static_assert(engine::rules::first<First> && (engine::rules::byValue<Rest> && ...),
                "a routine takes its parameters by value (Ref<T> for scene things) and is not a lambda: "
                "references and captures would dangle after the first wait");
  static_assert(
      engine::rules::hasConstructor<First> && (engine::rules::hasConstructor<Rest> && ...),
      "a record that is passed to a routine needs a constructor or a FIELDS line (g++ 12 destroys it twice)");
  using promise_type = engine::Routine::promise_type;
};
