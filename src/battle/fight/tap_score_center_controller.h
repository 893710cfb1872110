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
  void ShowPlayerBoxEffect(int lane, Judgement judgement, int streak, int points) const;
  void ShowFoeBoxEffect(int lane, Judgement judgement, int streak, int points) const {
    Show(foeRewardScoreEffectControllers, lane, judgement, streak, points);
  }

 private:
  using Rewards = std::vector<Ref<RewardScoreEffectController>>;
  static void Show(const Rewards& effects, int lane, Judgement judgement, int streak, int points);

  void StandOverLine(Component& effect) const;

  float overLine = 0;  // how far above it the player's stand
  std::vector<Ref<TapScoreController>> tapScoreControllers;
  Rewards playerRewardScoreEffectControllers, foeRewardScoreEffectControllers;

  FIELDS(TapScoreCenterController, Component, overLine, tapScoreControllers,
         playerRewardScoreEffectControllers, foeRewardScoreEffectControllers)
};

}  // namespace quorvel
