// What a hit earned in a match, over its lane: PERFECT x3, +5.
#pragma once
#include "catalogue/judgement.h"
#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace quorvel {

class RewardScoreEffectController : public Component {
 public:
  void Show(Judgement judgement, int perfectStreak, int score);
  int Lane() const { return lane; }

 private:
  void Started() override { txtBoxState->SetText(""); }

  int lane = 0;
  Ref<Label> txtBoxState, txtScore;
  Ref<Animator> animator, scoreAnimator;

  FIELDS(RewardScoreEffectController, Component, lane, txtBoxState, txtScore, animator, scoreAnimator)
};

}  // namespace quorvel
