/*
 * Owns the running tweens and the lists of those who want a turn, and moves them all from one
 * callback of the world. Tweens and movers may start, join or leave while a pass is under way, so
 * passes go by index up to a length taken beforehand, and entries are erased only after their
 * pass. The functions of Tweens work on the same list through a test and an action.
 */
#include "motion.h"

#include <algorithm>

#include "engine/objects/world.h"

namespace engine {

REGISTER(Motion)

Motion& Motion::The() {
  if (!now_) now_ = Object::Make("Motion", &World::The().Kept()).Add<Motion>();
  return *now_;
}

void Motion::Created() {
  World::The().moving.Add(this, [this] { Move(); });
}

TweenHandle Motion::Start(std::unique_ptr<RunningTween> made) {
  // The reference stays good even if the list grows during Start, since the list holds pointers
  // and the tween itself does not move.
  RunningTween& tween = *tweens_.emplace_back(std::move(made));
  tween.Start();
  return tween;
}

void Motion::ForEachTween(const std::function<void(RunningTween&)>& visit) {
  for (std::size_t i = 0, n = tweens_.size(); i < n; ++i) tweens_[i]->Visit(visit);
}

void Motion::Join(Moving::Turn turn, Moving& who) { moving_[turn].push_back(&who); }

void Motion::Leave(Moving::Turn turn, Moving& who) {
  // Erasing here would shift the entries under a pass that is going on. Without a Motion there is
  // nothing to leave, and none is made for it.
  if (now_) std::ranges::replace(now_->moving_[turn], &who, nullptr);
}

// One that fails does not hold up the others.
static void Guarded(Moving& moving, const Clock& clock) {
  try {
    moving.Move(clock);
  } catch (...) {
    LogFailure(dynamic_cast<Entity*>(&moving), "Move");
  }
}

void Motion::Move() {
  const Clock& clock = Time();
  // A tween started by another one during this pass gets its first Advance in the next frame.
  for (std::size_t i = 0, n = tweens_.size(); i < n; ++i) tweens_[i]->Advance(clock);
  std::erase_if(tweens_, [](auto& tween) { return tween->IsDone(); });
  for (auto& list : moving_) {
    for (std::size_t i = 0, n = list.size(); i < n; ++i)
      if (list[i]) Guarded(*list[i], clock);
    std::erase(list, nullptr);
  }
}

// ---- tweens start by themselves ----

Tween::~Tween() {
  // Whoever took a handle has moved the tween out already, so it is not started twice.
  if (made_) Motion::The().Start(std::move(made_));
}
Tween::operator TweenHandle() { return Motion::The().Start(std::move(made_)); }

// ---- all that run ----
template <class Test>
static void ForEach(Test test, void (RunningTween::*action)()) {
  if (auto motion = Motion::Now())
    motion->ForEachTween([&](RunningTween& tween) {
      if (test(tween)) (tween.*action)();
    });
}
static auto On(const Ref<Entity>& target) {
  // An empty target matches no tween.
  return [&target](RunningTween& tween) { return target && tween.IsFor(target); };
}
static auto Called(std::string_view name) {
  return [name](RunningTween& tween) { return tween.IsNamed(name); };
}

void Tweens::Stop(const Ref<Entity>& target) { ForEach(On(target), &RunningTween::Stop); }
void Tweens::Stop(std::string_view name) { ForEach(Called(name), &RunningTween::Stop); }
void Tweens::Finish(const Ref<Entity>& target) { ForEach(On(target), &RunningTween::Finish); }
void Tweens::Finish(std::string_view name) { ForEach(Called(name), &RunningTween::Finish); }

template <class Test>
static bool Any(Test test) {
  bool found = false;
  // Asking does not make a Motion; without one, nothing runs.
  if (auto motion = Motion::Now())
    motion->ForEachTween([&](RunningTween& tween) { found |= !tween.IsDone() && test(tween); });
  return found;
}
bool Tweens::Running(const Ref<Entity>& target) { return Any(On(target)); }
bool Tweens::Running(std::string_view name) { return Any(Called(name)); }

}  // namespace engine
