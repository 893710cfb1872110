// Shows the player's health as a moment of an animation: a candle that burns down, a balloon that fills.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/motion/animator.h"

namespace quorvel {

class HealthBarAnimation : public Component {
 public:
  Ref<Animator> animator;
  std::string animationName;  // its end is full health
  bool isReverse = false;
  bool runWhenIncrease = true, runWhenDescrease = true;

  FIELDS(HealthBarAnimation, Component, animator, animationName, isReverse, runWhenIncrease, runWhenDescrease)

 private:
  void Frame() override;

  std::optional<float> shownValue;
};

}  // namespace quorvel
