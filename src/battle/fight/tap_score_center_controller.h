// What hits and misses of both sides earn, over their lanes.
#pragma once
#include "hud/reward_score_effect_controller.h"

namespace quorvel {

// What a mistake costs: "-1".
class TapScoreController : public Component {
 public:
  void Show(int value);

  int lane = 0;

 private:
  void Started() override { txtScore->SetText(""); }

  Ref<Label> txtScore;
  Ref<Animator> animator;

  FIELDS(TapScoreController, Component, lane, txtScore, animator)
};

class TapScoreCenterController : public Component {
 public:
  void ShowScoreEffect(int value, int lane) const;
  void ShowPlayerBoxEffect(int lane, Judgement judgement, int streak, int points) const {
    Show(false, lane, judgement, streak, points);
  }
  void ShowFoeBoxEffect(int lane, Judgement judgement, int streak, int points) const {
    Show(true, lane, judgement, streak, points);
  }

 private:
  void Show(bool isFoe, int lane, Judgement judgement, int streak, int points) const;
  void StandOverLine(Component& effect, int lane, bool isFoe) const;

  float overLine = 0;  // how far above it they stand
  std::vector<Ref<TapScoreController>> tapScoreControllers;
  std::vector<Ref<RewardScoreEffectController>> playerRewardScoreEffectControllers,
      foeRewardScoreEffectControllers;

  FIELDS(TapScoreCenterController, Component, overLine, tapScoreControllers,
         playerRewardScoreEffectControllers, foeRewardScoreEffectControllers)
};

}  // namespace quorvel
