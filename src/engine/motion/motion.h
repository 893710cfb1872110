// Keeps everything going that moves by itself, once a frame: first the tweens, then animators, figures and
// particles, so that each sees what the one before has set.
#pragma once
#include <array>

#include "engine/motion/tween.h"
#include "engine/objects/clock.h"

namespace engine {

// Something that wants a turn in each frame while it is enabled.
class Moving {
 public:
  enum Turn { animator, figure, particles, turns };
  virtual ~Moving() = default;
  virtual void Move(const Clock& clock) = 0;
};

// One for each world, made when the first thing moves.
class Motion : public Component {
 public:
  static Motion& The();
  static Ref<Motion> Now() { return now_; }  // none while nothing has moved yet

  TweenHandle Start(std::unique_ptr<RunningTween> tween);
  void ForEachTween(const std::function<void(RunningTween&)>& visit);

  void Join(Moving::Turn turn, Moving& who);
  static void Leave(Moving::Turn turn, Moving& who);

 private:
  void Created() override;
  void Move();
  static inline Ref<Motion> now_;
  std::vector<std::unique_ptr<RunningTween>> tweens_;
  std::array<std::vector<Moving*>, Moving::turns>
      moving_;  // who leaves is replaced by none until the frame's end

  FIELDS(Motion, Component)
};

}  // namespace engine
