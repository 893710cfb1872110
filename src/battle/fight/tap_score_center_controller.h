// What hits and misses of both sides earn, over their lanes.
#pragma once
#include "hud/reward_score_effect_controller.h"

namespace quorvel {

// What a mistake costs: "-1".
class TapScoreController : public Component {
 public:
  void Show(int value);
  int Lane() const { return lane; }

 private:
  // Empties the label, so that no text from the scene is seen before the first Show.
  void Started() override { txtScore->SetText(""); }

  // Both the key by which an effect is found and the lane over which it is placed.
  int lane = 0;
  Ref<Label> txtScore;
  Ref<Animator> animator;

  FIELDS(TapScoreController, Component, lane, txtScore, animator)
};

// Effects are found by their lane and not by their place in a list, so the order matters only
// where two share a lane: the first one answers. Empty entries are skipped.
class TapScoreCenterController : public Component {
 public:
  void ShowScoreEffect(int value, int lane) const;
  void ShowPlayerBoxEffect(int lane, Judgement judgement, int streak, int points) const {
    Show(playerRewardScoreEffectControllers, lane, judgement, streak, points);
  }
  void ShowFoeBoxEffect(int lane, Judgement judgement, int streak, int points) const {
    Show(foeRewardScoreEffectControllers, lane, judgement, streak, points);
  }

 private:
  using Rewards = std::vector<Ref<RewardScoreEffectController>>;
  static void Show(const Rewards& effects, int lane, Judgement judgement, int streak, int points);

  void LateFrame() override;
  // A template because mistakes and rewards are different types that both have a Lane(). Its body
  // is in the .cpp, so it can be used only from there.
  template <class Effect>
  void StandOverLine(const Ref<Effect>& effect, bool isFoe) const;

  // One distance for all lanes and both sides.
  float overLine = 0;  // how far above it they stand
  std::vector<Ref<TapScoreController>> tapScoreControllers;
  Rewards playerRewardScoreEffectControllers, foeRewardScoreEffectControllers;

  FIELDS(TapScoreCenterController, Component, overLine, tapScoreControllers,
         playerRewardScoreEffectControllers, foeRewardScoreEffectControllers)
};

}  // namespace quorvel
