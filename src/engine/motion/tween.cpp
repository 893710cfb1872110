/*
 * Carries values from where they stand to a goal, over time. The makers wrap a change in a
 * function that reads the start when the tween's turn comes and returns the way from there; the
 * chained settings only fill in fields before the start. A running tween adds up its time, and
 * Arrive passes it through Seek, which calls Begin once and then Show. A sequence is itself such a
 * tween, but drives its steps by Seek directly, so a step's own clock stays unused there. For a
 * step, `arrived_` holds for the current pass, while `over_` is final.
 */
#include "tween.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/motion/channel.h"
#include "engine/motion/clip.h"
#include "engine/objects/clock.h"
#include "engine/objects/players_time.h"
#include "engine/objects/random.h"

namespace engine {

// Steps of a frame rarely add up to a length exactly: what is this near to its end has reached it.
static constexpr double aHair = 1e-5;

// ---- one tween on its way ----
double RunningTween::Duration() const {
  // Without length there are no passes to count, so even an endless tween is over after its delay.
  if (length_ <= 0) return delay_;
  if (passes_ == Tween::forever) return std::numeric_limits<double>::infinity();
  return delay_ + length_ * double(passes_);
}

RunningTween::Point RunningTween::PointAt(double time) const {
  if (length_ <= 0) return {0, 0};
  constexpr double countable = 1e15;
  Point point{long(std::min(time / length_, countable)), 0};
  // Past its end a finite tween is held at the end of its last pass: with length 2 and 3 passes,
  // time 6 falls into pass 3 and becomes pass 2 at time 2.
  if (passes_ != Tween::forever && point.pass >= passes_)
    point = {passes_ - 1, length_};
  else
    point.time = time - double(point.pass) * length_;
  // Odd passes run backwards: with length 2, time 3 is pass 1 at 1 and stays 1, while time 3.5
  // gives 0.5.
  if (returns_ && point.pass % 2) point.time = length_ - point.time;
  return point;
}

void RunningTween::Seek(double time) {
  // During the delay nothing is read or changed, so Begin sees things as they are when the delay
  // ends. Once begun, a time before the start puts the starting state back.
  double inside = time - delay_;
  if (!begun_) {
    if (inside < 0) return;
    begun_ = true;
    Begin();
  }
  Show(inside < 0 ? beforeAll : inside);
}

void RunningTween::Start() {
  // Remembers the frame, so that Advance does not add the step of the frame in which the tween was
  // started. Arrive runs at once for time 0, which completes a tween without length or delay.
  startFrame_ = Time().frame;
  Arrive();
}

void RunningTween::Advance(const Clock& clock) {
  double step = unscaled_ ? clock.unscaledStep : PlayersTime::StepOf(target_.Get());
  if (over_ || step == 0 || startFrame_ == clock.frame) return;
  time_ += step;
  Arrive();
}

void RunningTween::Arrive() {
  // A lost target or owner ends it here without a word to the listener, and so does an exception
  // from the change itself, apart from the log.
  if (IsGone()) return End();
  try {
    Seek(time_);
  } catch (...) {
    LogFailure(target_.Get(), "tween");
    return End();
  }
  // The change just made may have stopped this very tween, hence the look at `over_`.
  if (over_ || time_ < Duration() - aHair) return;
  // It is over before the listener hears of it, so a Stop or Finish called from there does nothing
  // more.
  End();
  Tell();
}

void RunningTween::Tell() {
  if (!ended_ || !host_) return;
  try {
    ended_();
  } catch (...) {
    LogFailure(host_.Get(), "tween");
  }
}

void RunningTween::End() {
  over_ = true;
  ForgetRefs();
}

void RunningTween::Stop() {
  if (!over_) End();
}

void RunningTween::Finish() {
  if (over_) return;
  // Only a step of a sequence has `arrived_` set. It already shows its end and has told so in this
  // pass, so it must not tell again.
  if (arrived_) return End();
  if (passes_ == Tween::forever) {
    // An endless tween is cut off after the pass it is in. If it returns, the count is rounded up
    // to even, so that it ends where it began: in pass 2 that makes 3, then 4.
    passes_ = PointAt(std::max(0.0, time_ - delay_)).pass + 1;
    if (returns_) passes_ += passes_ % 2;
  }
  // Arrive does the rest: it begins the tween if it was still in its delay, shows the end, ends it
  // and tells.
  time_ = Duration();
  Arrive();
}

void RunningTween::Rewind() {
  if (over_) return;
  // One that has not begun has changed nothing, so there is nothing to put back.
  if (begun_ && !IsGone()) Seek(beforeAll);
  Stop();
}

namespace {

class OneWay final : public RunningTween {
 public:
  explicit OneWay(std::function<Course()> begin) : begin_(std::move(begin)) {}

 private:
  void Begin() override {
    // Without a function, as for the steps that Call adds, `way_` stays empty and only time
    // passes.
    if (begin_) way_ = begin_();
  }
  void Show(double time) override {
    if (way_) way_(Eased(ease_, PartAt(time)));
  }
  float PartAt(double time) const {
    if (time < 0) return 0;
    // With no length to divide by, it jumps to its result: the goal, or the start if it returns.
    if (length_ <= 0) return returns_ ? 0 : 1;
    return float(PointAt(time).time / length_);
  }

  std::function<Course()> begin_;
  Course way_;
};

}  // namespace

// ---- sequences ----
class StepsInARow final : public RunningTween {
 public:
  // Steps must be added in order of their start, because Forth stops at the first one that starts
  // too late. The length grows to the latest end, so a short step beside a long one does not
  // shorten the row.
  void Add(double at, std::unique_ptr<RunningTween> step) {
    latest_ = at;
    length_ = std::max(length_, at + step->Duration());
    steps_.push_back({at, std::move(step)});
  }
  double LatestStart() const { return latest_; }
  void Visit(const std::function<void(RunningTween&)>& visit) override {
    visit(*this);
    // A visit may end the sequence, and then the remaining steps are left out.
    for (std::size_t i = 0; i < steps_.size() && !over_; ++i) steps_[i].tween->Visit(visit);
  }

 private:
  struct Step {
    double at;
    std::unique_ptr<RunningTween> tween;
    double End() const { return at + tween->Duration(); }
  };

  void Begin() override {}

  // Passes over no step and no turn, unless there are more than a frame could ever take.
  void Show(double time) override {
    if (time < 0) {
      pass_ = 0;
      return Back(beforeAll);
    }
    // The small addition lets a step count as finished when rounding leaves the time just short of
    // its end.
    Point to = PointAt(time + aHair);
    // An ease on the sequence bends the time of the whole pass, on top of the eases of the steps.
    if (ease_ != Ease::linear && length_ > 0) to.time = length_ * Eased(ease_, float(to.time / length_));
    // A jump over too many passes is reported, and only the last `mostRounds` of them are played.
    if (std::abs(to.pass - pass_) > mostRounds) {
      SayTooOften("a tween");
      pass_ = to.pass > pass_ ? to.pass - mostRounds : to.pass + mostRounds;
    }
    // Completes each pass on the way to the new one. A way there runs to its end, a way back to
    // its start, and a plain loop does both, so that the next pass finds things as the first did.
    // A listener may end the sequence in between.
    for (; pass_ < to.pass && !over_; ++pass_) {
      if (!IsWayBack()) Forth(length_);
      if (IsWayBack() || !returns_) Back(beforeAll);
    }
    for (; pass_ > to.pass; --pass_) {  // it is a step of another sequence, which runs backwards
      if (!IsWayBack()) Back(beforeAll);
      // Puts the steps at the end of the earlier pass without telling, as this is a step back in
      // time and not an arrival.
      if (IsWayBack() || !returns_) Forth(length_, false);
    }
    if (to.time >= at_)
      Forth(to.time);
    else
      Back(to.time);
  }
  bool IsWayBack() const { return returns_ && pass_ % 2; }

  void Forth(double to, bool tells = true) {
    // Steps are sorted by start, so the first that lies ahead ends the search.
    for (std::size_t i = 0; i < steps_.size() && steps_[i].at <= to && !over_; ++i) {
      RunningTween& tween = *steps_[i].tween;
      // A step that has arrived stays untouched until Back clears its mark, which keeps it from
      // telling twice in a pass. One that was stopped by itself or lost its target is passed over
      // while the others go on.
      if (tween.arrived_ || tween.over_ || tween.IsGone()) continue;
      // The limit makes a step show its exact end even if the frame jumped far beyond it.
      tween.Seek(std::min(to - steps_[i].at, tween.Duration()));
      if (to < steps_[i].End()) continue;
      tween.arrived_ = true;
      if (tells) tween.Tell();
    }
    at_ = to;
  }
  void Back(double to) {
    // Goes from the last step to the first, so that where several change the same thing the
    // earliest has the last word. After moves from 0 to 5 and from 5 to 10, the second restores 5
    // and then the first restores 0; the other order would leave 5.
    for (std::size_t i = steps_.size(); i-- > 0;) {
      RunningTween& tween = *steps_[i].tween;
      if (to > steps_[i].End() || tween.over_ || tween.IsGone()) continue;
      // From here on the step can arrive, and tell, once more.
      tween.arrived_ = false;
      tween.Seek(to - steps_[i].at);
    }
    at_ = to;
  }

  std::vector<Step> steps_;  // by their start
  // `at_` is where the last Forth or Back left the steps. Starting below zero makes the first Show
  // go forward even at time 0.
  double latest_ = 0, at_ = beforeAll;
  long pass_ = 0;
};

Sequence::Sequence(Ref<Entity> host) : Tween(std::make_unique<StepsInARow>()) {
  made_->target_ = *host;
  // Steps have eases of their own; the standard ease would bend the time of the whole row as well.
  made_->ease_ = Ease::linear;
}
// The cast holds because the constructor of Sequence is what makes `made_`, as a StepsInARow.
static StepsInARow& Steps(RunningTween& tween) { return static_cast<StepsInARow&>(tween); }

Sequence&& Sequence::Then(Tween step) {
  Steps(*made_).Add(made_->length_, std::move(step.made_));
  return std::move(*this);
}
Sequence&& Sequence::And(Tween step) {
  // Starts with the step added last, even if a Wait came between: after a step at 0 and a Wait,
  // the new one still starts at 0.
  Steps(*made_).Add(Steps(*made_).LatestStart(), std::move(step.made_));
  return std::move(*this);
}
Sequence&& Sequence::Wait(float seconds) {
  // Only the length grows, so the next Then starts later, and a Wait at the end prolongs each
  // pass.
  made_->length_ += seconds;
  return std::move(*this);
}
Sequence&& Sequence::Call(std::function<void()> function) {
  Ref<Entity> host = made_->target_;
  // The function is the listener of a step without length, so it follows the rules of Forth for
  // telling and is skipped once the host is gone.
  return Then(MakeTween(host, 0, {}).Ended(host, std::move(function)));
}

// ---- in the making ----
Tween::Tween(std::unique_ptr<RunningTween> made) : made_(std::move(made)) {}
Tween::Tween(Tween&& other) noexcept = default;
Tween&& Tween::With(Ease ease) {
  made_->ease_ = ease;
  return std::move(*this);
}
Tween&& Tween::After(float seconds) {
  made_->delay_ = seconds;
  return std::move(*this);
}
Tween&& Tween::Loop(int times) {
  made_->passes_ = times;
  made_->returns_ = false;
  return std::move(*this);
}
Tween&& Tween::ThereAndBack(int times) {
  // One time is two passes, there and back, so 3 becomes 6. The mark for endless must not be
  // doubled, as -2 would no longer be recognised.
  made_->passes_ = times == forever ? forever : 2 * times;
  made_->returns_ = true;
  return std::move(*this);
}
Tween&& Tween::Unscaled() {
  made_->unscaled_ = true;
  return std::move(*this);
}
Tween&& Tween::Named(std::string name) {
  made_->name_ = std::move(name);
  return std::move(*this);
}
Tween&& Tween::For(Ref<Entity> owner) {
  made_->owner_ = owner;
  // Kept apart from the reference, which alone could not tell an owner that is gone from one that
  // was never set.
  made_->hasOwner_ = true;
  return std::move(*this);
}
Tween&& Tween::Ended(Ref<Entity> host, std::function<void()> listener) {
  // There is room for one listener: a second call replaces the first.
  made_->host_ = host;
  made_->ended_ = std::move(listener);
  return std::move(*this);
}

Tween MakeTween(Ref<Entity> target, float seconds, std::function<Course()> begin) {
  auto made = std::make_unique<OneWay>(std::move(begin));
  made->target_ = *target;  // throws for none, at the line that forgot to ask
  // Lengths up to a hair, and negative ones, count as none, so later divisions by the length need
  // only check for zero.
  made->length_ = seconds > aHair ? seconds : 0;
  return Tween(std::move(made));
}

// ---- the usual things ----
Tween MoveTo(Movable what, Place to, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, to]() -> Course {
    Vec3 from = object->position, end = to.at;
    // The depth is taken when the move begins, not when it is made.
    if (to.keepsDepth) end.z = from.z;
    return [=](float part) { object->position = Between(from, end, part); };
  });
}
Tween MoveXTo(Movable what, float x, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, x]() -> Course {
    return [=, from = object->position.x](float part) { object->position.x = Between(from, x, part); };
  });
}
Tween MoveYTo(Movable what, float y, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, y]() -> Course {
    return [=, from = object->position.y](float part) { object->position.y = Between(from, y, part); };
  });
}
Tween MoveBy(Movable what, Vec2 by, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, by]() -> Course {
    // Computed from the kept start each time rather than added up, so rounding does not pile up
    // and part 0 restores the start exactly.
    return [=, from = object->position](float part) { object->position = from + Vec3(by * part); };
  });
}
Tween ScaleTo(Movable what, Vec2 to, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, to]() -> Course {
    return [=, from = object->scale](float part) { object->scale = Between(from, to, part); };
  });
}
Tween ScaleTo(Movable what, float to, float seconds) { return ScaleTo(what, Vec2(to, to), seconds); }
Tween TurnTo(Movable what, float degrees, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, degrees]() -> Course {
    return [=, from = object->rotation](float part) { object->rotation = Between(from, degrees, part); };
  });
}
Tween TurnBy(Movable what, float degrees, float seconds) {
  return MakeTween(what.named, seconds, [object = what.object, degrees]() -> Course {
    return [=, from = object->rotation](float part) { object->rotation = from + degrees * part; };
  });
}

static Channel ChannelOf(const Ref<Component>& what, const char* field) {
  // Looked up while the tween is made, so a missing field throws at the caller and not in some
  // later frame.
  if (Channel channel = Channel::Of(*what, field)) return channel;
  throw std::runtime_error("there is no " + std::string(field) + " to change");
}

Tween FadeTo(Ref<Component> what, float opacity, float seconds) {
  Channel channel = ChannelOf(what, "opacity");
  return MakeTween(what, seconds, [=]() -> Course {
    return [=, from = channel.Get()[0]](float part) {
      // Eases that pass the end would leave the range: from 0 to 1, part 1.1 gives 1.1, which is
      // held at 1.
      channel.Set({std::clamp(Between(from, opacity, part), 0.f, 1.f)});
    };
  });
}
Tween ColorTo(Ref<Component> what, Color to, float seconds) {
  Channel channel = ChannelOf(what, "color");
  return MakeTween(what, seconds, [=]() -> Course {
    Numbers now = channel.Get();
    return [=, from = Color(now[0], now[1], now[2], now[3])](float part) {
      Color color = Between(from, to, part);
      channel.Set({color.r, color.g, color.b, color.a});
    };
  });
}

// ---- punches and shakes: from point to point around the place of rest, which is the last point ----
namespace {

using Points = std::vector<Vec2>;

// 10 a second for 0.5 seconds make 5 swings. The lower limit also keeps the divisions by this
// number away from zero.
int Swings(float seconds, int vibrato) { return int(std::clamp(float(vibrato) * seconds, 2.f, 1000.f)); }

Points PunchPoints(Vec2 by, float seconds, int vibrato, float elasticity) {
  Points points;
  // The strength falls evenly to zero while the side changes: 10 with 5 swings and elasticity 1
  // gives 10, -8, 6, -4, 2, 0.
  for (int i = 0, n = Swings(seconds, vibrato); i <= n; ++i)
    points.push_back(by * (1 - float(i) / float(n)) * (i % 2 ? -elasticity : 1));
  return points;
}

Points ShakePoints(float strength, float seconds, int vibrato, float randomness, float firstAngle) {
  Points points;
  float angle = firstAngle;
  for (int i = 0, n = Swings(seconds, vibrato); i <= n; ++i) {
    const Vec2 way{std::cos(Radians(angle)), std::sin(Radians(angle))};
    points.push_back(way * strength * (1 - float(i) / float(n)));
    // Half a turn leads to the opposite side, and the random part keeps the swings off a single
    // line.
    angle += 180 + Dice().Float(-randomness, randomness);
  }
  return points;
}

Vec2 PointOn(const Points& points, float part) {
  // Each point gets an equal share of the time, and the first is approached from rest. With 6
  // points, part 0.25 is 1.5: halfway in time from point 0 to point 1. Part 1 would give index 6,
  // so it is held at the last point, which is rest.
  float at = part * float(points.size());
  auto next = std::min(std::size_t(std::max(0.f, at)), points.size() - 1);
  Vec2 from = next ? points[next - 1] : Vec2();
  return Between(from, points[next], Eased(Ease::outQuad, at - float(next)));
}

Vec3 Off(Vec3 rest, Vec2 by) { return rest + Vec3(by); }
Vec2 Off(Vec2 rest, Vec2 by) { return rest + by; }
// A single number follows x alone; y is dropped.
float Off(float rest, Vec2 by) { return rest + by.x; }

// Swings one field of an object around its value at the start. The points are made once, when the
// tween begins, so every pass of a loop repeats the same path. The ease is linear because PointOn
// already eases each leg.
template <class Value>
Tween Swing(const Movable& what, Value Object::*field, float seconds, std::function<Points()> path) {
  return MakeTween(what.named, seconds,
                   [object = what.object, field, path]() -> Course {
                     return [=, rest = (*object).*field, points = path()](float part) {
                       (*object).*field = Off(rest, PointOn(points, part));
                     };
                   })
      .With(Ease::linear);
}

}  // namespace

Tween PunchPosition(Movable what, Vec2 by, float seconds, int vibrato, float elasticity) {
  return Swing(what, &Object::position, seconds,
               [=] { return PunchPoints(by, seconds, vibrato, elasticity); });
}
Tween PunchScale(Movable what, Vec2 by, float seconds, int vibrato, float elasticity) {
  return Swing(what, &Object::scale, seconds, [=] { return PunchPoints(by, seconds, vibrato, elasticity); });
}
Tween PunchTurn(Movable what, float degrees, float seconds, int vibrato, float elasticity) {
  return Swing(what, &Object::rotation, seconds, [=] {
    return PunchPoints({degrees, 0}, seconds, vibrato, elasticity);
  });
}
Tween ShakePosition(Movable what, float strength, float seconds, int vibrato, float randomness) {
  return Swing(what, &Object::position, seconds,
               [=] { return ShakePoints(strength, seconds, vibrato, randomness, Dice().Float(0, 360)); });
}
Tween ShakeScale(Movable what, float strength, float seconds, int vibrato, float randomness) {
  return Swing(what, &Object::scale, seconds,
               [=] { return ShakePoints(strength, seconds, vibrato, randomness, Dice().Float(0, 360)); });
}
Tween ShakeTurn(Movable what, float degrees, float seconds, int vibrato, float randomness) {
  // The first angle is 0 and not random, because a turn uses only x: at 90 degrees the first swing
  // would vanish.
  return Swing(what, &Object::rotation, seconds,
               [=] { return ShakePoints(degrees, seconds, vibrato, randomness, 0); });
}

}  // namespace engine
