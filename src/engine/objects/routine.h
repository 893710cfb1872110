// Step routines: functions that wait in the middle, and that the frame loop continues.
//
//   Routine Toast::Rise(std::string text) {
//     label->SetText(text);
//     co_await Seconds(2.5f);
//     Hide();
//   }
//
// One that answers its caller ends with a value (see Answer).
// Take parameters by value and scene things as Ref<T>. After a wait test references again, and trust no
// iterator or pointer from before. Wait outside of `catch` blocks.
#pragma once
#include <any>
#include <coroutine>
#include <cstring>
#include <exception>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "ref.h"

namespace engine {

// What a routine waits for. Plain data, so that nothing needs to be destroyed inside a co_await expression.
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
inline Wait Seconds(float seconds) { return {Wait::Seconds, seconds}; }          // stand still in a pause
inline Wait RealSeconds(float seconds) { return {Wait::RealSeconds, seconds}; }  // go on in a pause

// Tested once a frame.
template <class Test>
Wait Until(Test test) {
  static_assert(std::is_trivially_copyable_v<Test> && sizeof(Test) <= sizeof(Wait::captures),
                "Until: capture only this, references and numbers (at most three)");
  Wait wait{Wait::Until, 0,
            [](const void* captures) -> bool { return (*static_cast<const Test*>(captures))(); }};
  std::memcpy(wait.captures, &test, sizeof test);
  return wait;
}

// Waits for anything that says IsDone, such as a scene that is being loaded. One that is gone counts as done.
template <class Operation>
Wait Done(Ref<Operation> operation) {
  return Until([operation] { return !operation || operation->IsDone(); });
}

// A routine does nothing until it is run (Component::Run), awaited by another or stepped by hand.
class [[nodiscard]] Routine {
 public:
  struct Promise;
  struct promise_type;

  Routine() = default;
  Routine(Routine&& other) noexcept : promise_(std::exchange(other.promise_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(promise_, other.promise_);
    return *this;
  }
  ~Routine();

  // Runs to the next wait or item. False once the routine has ended. Errors come out as exceptions.
  bool Step();
  bool Ended() const;

  // The item handed out last: the current one while the routine runs, the final one after its end.
  template <class T>
  const T* Item() const {
    return std::any_cast<T>(LastItem());
  }
  const std::any* LastItem() const;
  template <class T>
  T TakeItem() {  // moves it out, for large ones
    return std::any_cast<T&&>(std::move(const_cast<std::any&>(*LastItem())));
  }
  const Wait& CurrentWait() const;

  // while (co_await routine.Next()) ... : true at each item, false at the end. Waits pass by themselves.
  auto Next() &;

 protected:
  explicit Routine(Promise& promise) : promise_(&promise) {}
  Promise* promise_ = nullptr;
};

// A routine whose caller waits for a value. It may hand out items on its way, as any other.
//
//   Answer<BundlePtr> LoadBundle(std::string path) {
//     co_await ...;
//     co_return bundle;
//   }
//   BundlePtr bundle = co_await LoadBundle(path);
template <class T>
class [[nodiscard]] Answer : public Routine {
 public:
  struct promise_type;
  T Take();  // for whoever steps it to its end by hand; co_await does both

 private:
  using Routine::Routine;
};

// What the compiler keeps beside a routine's variables.
struct Routine::Promise {
  Promise() = default;
  // A member routine ends when its own component is destroyed, whoever runs it.
  template <class First, class... Rest>
  explicit Promise(First& first, Rest&...) {
    if constexpr (std::is_base_of_v<Entity, First>) {
      self = &first;
      hasSelf = true;
    }
  }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }

  template <class T>
  std::suspend_always yield_value(T&& value) {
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
    Promise* outer;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    bool await_resume() const { return outer->ResumeFromNested(); }
  };
  template <class T>
  struct NestedAnswer {
    Promise* outer;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    T await_resume() const {
      Routine ended = std::move(outer->owned);  // which holds the answer
      outer->ResumeFromNested();
      return Answer<T>::promise_type::TakeFrom(ended.promise_);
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
  template <class T>
  NestedAnswer<T> await_transform(Answer<T>&& routine) {
    owned = std::move(routine);
    Enter(owned, false);
    return {this};
  }
  Nested await_transform(Routine& routine) { return Enter(routine, false); }
  Nested await_transform(NextItem next) { return Enter(*next.routine, true); }

  Nested Enter(Routine& routine, bool stopAtItems);
  void LeaveNested(bool ended, std::exception_ptr itsError);
  bool ResumeFromNested();  // true: it handed out an item; false: it has ended

  std::coroutine_handle<> handle;
  Wait wait;
  std::any item;
  bool itemIsCurrent = false;
  bool hasSelf = false;
  Ref<Entity> self;
  std::exception_ptr error;  // that ended this routine

  Promise* nested = nullptr;  // the routine that this one awaits
  Routine owned;              // keeps a nested temporary alive, so that no temporary lives across a wait
  bool entered = false;       // stands at a nested routine, not at a wait of its own
  bool drivesItems = false;
  bool nestedEnded = false;
  std::exception_ptr nestedError;
};

struct Routine::promise_type : Promise {
  using Promise::Promise;
  Routine get_return_object() {
    handle = std::coroutine_handle<promise_type>::from_promise(*this);
    return Routine(*this);
  }
  void return_void() {}
};

template <class T>
struct Answer<T>::promise_type : Promise {
  using Promise::Promise;
  Answer get_return_object() {
    handle = std::coroutine_handle<promise_type>::from_promise(*this);
    return Answer(*this);
  }
  void return_value(T value) { answer = std::move(value); }
  static T TakeFrom(Promise* promise) {
    auto* answered = static_cast<promise_type*>(promise);
    if (!answered || !answered->answer) throw std::runtime_error("whoever was to answer is gone");
    return std::move(*answered->answer);
  }
  std::optional<T> answer;
};

template <class T>
T Answer<T>::Take() {
  return promise_type::TakeFrom(promise_);
}

inline bool Routine::Ended() const { return !promise_ || promise_->handle.done(); }
inline auto Routine::Next() & { return Promise::NextItem{this}; }

// What a routine may take, checked by the compiler: references and captures would dangle after a wait.
namespace rules {
template <class T>
constexpr bool isText = std::is_same_v<T, const char*>;
template <class T>
constexpr bool byValue =
    !std::is_reference_v<T> && !std::is_same_v<T, std::string_view> && (!std::is_pointer_v<T> || isText<T>);

// The first parameter may also be the object whose member the routine is: a changeable object of a complete
// class of ours. A lambda's class is still incomplete here, which is how lambdas are refused.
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
  using promise_type = engine::Routine::promise_type;
};
template <class T, class... Args>
struct std::coroutine_traits<engine::Answer<T>, Args...> : std::coroutine_traits<engine::Routine, Args...> {
  using promise_type = typename engine::Answer<T>::promise_type;
};
