// Movements that are started and then run by themselves:
//
//   MoveTo(panel, {0, 0}, 0.3f).With(Ease::outBack).After(0.2f);
//   FadeTo(toast, 0, 0.5f).Ended(this, &Toast::Close);
//   Change(this, 0, coins, 0.5f, [this](int shown) { label->SetText(ToText(shown)); });
//   Sequence(this).Then(ScaleTo(icon, 1.5f, 0.2f)).Then(ScaleTo(icon, 1, 0.2f)).And(TurnBy(icon, 360, 0.2f));
//   co_await Done(MoveTo(card, {0, 300}, 1));
//
// A tween starts where its statement ends. One without length has done its work there already. Each takes
// things as they stand when its turn comes, and ends silently when what it moves is destroyed.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/motion/ease.h"
#include "engine/objects/object.h"
#include "engine/objects/routine.h"

namespace engine {

struct Clock;
class RunningTween;
using TweenHandle = Ref<RunningTween>;  // reads as none once the tween is over

// A tween in the making. One with a name of its own starts where that goes out of scope, or when its handle
// is taken.
class Tween {
 public:
  static constexpr int forever = -1;

  Tween&& With(Ease ease);
  Tween&& After(float seconds);               // waits before the first pass
  Tween&& Loop(int times = forever);          // each pass starts again from the beginning
  Tween&& ThereAndBack(int times = forever);  // each time ends where it began
  Tween&& Unscaled();                         // goes on while the game is paused or slowed down
  Tween&& Named(std::string name);            // Tweens::Stop("name") finds it
  Tween&& For(Ref<Entity> owner);             // Tweens::Stop(owner) finds it; ends with its owner, too
  // Told when it comes to its end, by itself or by Finish, unless the host is gone.
  Tween&& Ended(Ref<Entity> host, std::function<void()> listener);
  template <class Host>
  Tween&& Ended(Host* host, void (Host::*listener)()) {
    return Ended(host, [host, listener] { (host->*listener)(); });
  }

  operator TweenHandle();  // starts it now

  explicit Tween(std::unique_ptr<RunningTween> made);
  Tween(Tween&& other) noexcept;
  ~Tween();

 protected:
  friend class Sequence;
  std::unique_ptr<RunningTween> made_;
};

// Steps in a row. It belongs to its host: Tweens::Stop(host) finds it, and it ends when its host is
// destroyed. A step whose own target is gone is passed over.
class Sequence : public Tween {
 public:
  explicit Sequence(Ref<Entity> host);
  Sequence&& Then(Tween step);  // after everything so far
  Sequence&& And(Tween step);   // together with the step before it
  Sequence&& Wait(float seconds);
  Sequence&& Call(std::function<void()> function);  // once in each pass, never on the way back
};

// What a tween moves: an object, or the one that a component sits on. Tweens::Stop knows it by the same name.
struct Movable {
  template <class T>
    requires std::constructible_from<Ref<Object>, T>
  Movable(T&& object) : named(Ref<Object>(object)), object(Ref<Object>(object)) {}
  template <class T>
    requires std::constructible_from<Ref<Component>, T>
  Movable(T&& component) : named(Ref<Component>(component)), object(Ref<Component>(component)->Owner()) {}
  Ref<Entity> named;
  Ref<Object> object;
};

// A place inside the parent. Two numbers leave the depth as it is.
struct Place {
  Place(float x, float y) : at(x, y), keepsDepth(true) {}
  Place(float x, float y, float z) : at(x, y, z) {}
  Place(Vec2 flat) : at(flat), keepsDepth(true) {}
  Place(Vec3 at) : at(at) {}
  Vec3 at;
  bool keepsDepth = false;
};

Tween MoveTo(Movable what, Place to, float seconds);
Tween MoveXTo(Movable what, float x, float seconds);  // leaves the other direction to others
Tween MoveYTo(Movable what, float y, float seconds);
Tween MoveBy(Movable what, Vec2 by, float seconds);
Tween ScaleTo(Movable what, Vec2 to, float seconds);
Tween ScaleTo(Movable what, float to, float seconds);
Tween TurnTo(Movable what, float degrees, float seconds);  // all the way: 720 is two turns from 0
Tween TurnBy(Movable what, float degrees, float seconds);

// Of a picture, a text or whatever else has a colour (a group: an opacity).
Tween FadeTo(Ref<Component> what, float opacity, float seconds);
Tween ColorTo(Ref<Component> what, Color to, float seconds);

// Springs out by this much and swings to rest. `vibrato` is the number of swings a second, `elasticity` how
// far they pass through to the other side.
Tween PunchPosition(Movable what, Vec2 by, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchScale(Movable what, Vec2 by, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchTurn(Movable what, float degrees, float seconds, int vibrato = 10, float elasticity = 1);

// Trembles, ever less, and ends where it began. `randomness` is the angle in degrees by which a swing may
// miss the way straight back.
Tween ShakePosition(Movable what, float strength, float seconds, int vibrato = 10, float randomness = 90);
Tween ShakeScale(Movable what, float strength, float seconds, int vibrato = 10, float randomness = 90);
Tween ShakeTurn(Movable what, float degrees, float seconds, int vibrato = 10, float randomness = 90);

// What lies between two values. Some eases pass the end, so `part` may exceed 1.
inline float Between(float from, float to, float part) { return from + (to - from) * part; }
inline int Between(int from, int to, float part) {
  return int(std::lround(from + (double(to) - from) * part));
}
inline Vec2 Between(Vec2 from, Vec2 to, float part) { return from + (to - from) * part; }
inline Vec3 Between(Vec3 from, Vec3 to, float part) { return from + (to - from) * part; }
inline Color Between(Color from, Color to, float part) {
  return {Between(from.r, to.r, part), Between(from.g, to.g, part), Between(from.b, to.b, part),
          Between(from.a, to.a, part)};
}

// A tween of your own: `begin` sees how things stand when its turn comes, and gives the way from there.
using Course = std::function<void(float part)>;
Tween MakeTween(Ref<Entity> target, float seconds, std::function<Course()> begin);

// Any value, by a function that takes it.
template <class Value, class Setter>
Tween Change(Ref<Entity> host, Value from, std::type_identity_t<Value> to, float seconds, Setter set) {
  return MakeTween(host, seconds,
                   [=]() -> Course { return [=](float part) { set(Between(from, to, part)); }; });
}
// Any field: Change(camera, &Camera::size, 5, 0.3f);
template <class Host, class Class, class Value>
  requires std::is_object_v<Value>
Tween Change(Host&& host, Value Class::*field, std::type_identity_t<Value> to, float seconds) {
  Ref<Class> target(host);
  return MakeTween(target, seconds, [=]() -> Course {
    return [=, from = (*target).*field](float part) { (*target).*field = Between(from, to, part); };
  });
}

// All that run. Stop leaves things where they are and tells nobody; Finish brings them to their end. Both
// mean exactly what the tween was started on, or is For, not other components of the same object.
class Tweens {
 public:
  static void Stop(const Ref<Entity>& target);
  static void Stop(std::string_view name);
  static void Finish(const Ref<Entity>& target);
  static void Finish(std::string_view name);
  static bool Running(const Ref<Entity>& target);
  static bool Running(std::string_view name);
};

// One that runs, by itself or as a step of a sequence.
class RunningTween : public Entity {
 public:
  void Stop();    // leaves things where they are
  void Finish();  // jumps to the end (of this pass, if it runs for ever) and tells so
  void Rewind();  // puts things back to how they stood when it began, and ends

  // For Motion, which runs them.
  void Start();
  void Advance(const Clock& clock);
  bool IsDone() const { return over_; }
  bool IsFor(const Ref<Entity>& target) const { return target_ == target || (hasOwner_ && owner_ == target); }
  bool IsNamed(std::string_view name) const { return name_ == name; }
  virtual void Visit(const std::function<void(RunningTween&)>& visit) { visit(*this); }  // and its steps

 protected:
  static constexpr double beforeAll = -1;  // a time at which things stand as they did before

  virtual void Begin() = 0;            // sees how things stand
  virtual void Show(double time) = 0;  // counted from the end of the delay
  double Duration() const;             // with the delay and all passes
  struct Point {
    long pass;
    double time;  // inside the pass; on the way back it counts down
  };
  Point PointAt(double time) const;

  friend class Tween;
  friend class Sequence;
  friend class StepsInARow;
  friend Tween MakeTween(Ref<Entity>, float, std::function<Course()>);
  bool IsGone() const { return !target_ || (hasOwner_ && !owner_); }
  void Seek(double time);
  void Arrive();
  void Tell();
  void End();

  Ref<Entity> target_, owner_, host_;
  std::string name_;
  std::function<void()> ended_;
  double length_ = 0;  // of one pass
  double delay_ = 0, time_ = 0;
  long passes_ = 1;
  std::uint64_t startFrame_ = 0;
  Ease ease_ = Ease::standard;
  bool returns_ = false, unscaled_ = false, hasOwner_ = false;
  bool begun_ = false, arrived_ = false, over_ = false;  // a step arrives in each pass, and is never over
};

// In a routine: starts the tween and waits until it is over, however it ends. A handle can be waited for,
// too.
inline Wait Done(Tween&& tween) { return Done(TweenHandle(tween)); }

}  // namespace engine
