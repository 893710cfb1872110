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
  RunningTween& tween = *tweens_.emplace_back(std::move(made));
  tween.Start();
  return tween;
}

void Motion::ForEachTween(const std::function<void(RunningTween&)>& visit) {
  for (std::size_t i = 0, n = tweens_.size(); i < n; ++i) tweens_[i]->Visit(visit);
}

void Motion::Join(Moving::Turn turn, Moving& who) { moving_[turn].push_back(&who); }

void Motion::Leave(Moving::Turn turn, Moving& who) {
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
  for (std::size_t i = 0, n = tweens_.size(); i < n; ++i) tweens_[i]->Advance(clock);
  std::erase_if(tweens_, [](auto& tween) { return tween->IsDone(); });
  for (auto& list : moving_) {
    for (std::size_t i = 0, n = list.size(); i < n; ++i)
      if (list[i]) Guarded(*list[i], clock);
    std::erase(list, nullptr);
  }
}

}  // namespace engine
