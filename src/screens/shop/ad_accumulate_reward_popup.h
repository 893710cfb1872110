// Before a full-screen ad, players see how many more of them bring a reward. Whoever shows such ads, which
// would come between two screens (AdsManager::ShowAdsAndLoading), says:
//
//   AdAccumulateRewardController::Instance().OnWatchAd([] { ShowTheAd(); });
//   AdAccumulateRewardController::Instance().CountNumberTimeWatchAd();  // when it was shown
#pragma once
#include "core/singleton.h"
#include "economy/ad_accumulate_reward.h"
#include "engine/widgets/image.h"
#include "ui/scenes/screens.h"
#include "ui/widgets/check_box_animation.h"

namespace engine {
class Label;
}

namespace quorvel {

class AdAccumulateRewardPopup : public Page {
 public:
  using Page::Show;
  void Show(std::function<void()> callback);  // called when the player closes it
  void Leave();                               // not while a reward is being given

 private:
  void Disabled() override;
  void Refresh(int ads);
  Routine GiveReward();

  Ref<Label> titleTxt, rewardDescriptionTxt, numRewardRemainTxt;
  Ref<Image> progressImg, rewardIconImg;
  std::vector<Ref<CheckBoxAnimation>> checkBoxAnimations;

  std::vector<std::function<void()>> pendingCallbacks;
  bool canClose = true;

  FIELDS(AdAccumulateRewardPopup, Page, titleTxt, rewardDescriptionTxt, numRewardRemainTxt, progressImg,
         rewardIconImg, checkBoxAnimations)
};

class AdAccumulateRewardController : public Singleton<AdAccumulateRewardController> {
 public:
  void OnWatchAd(std::function<void()> callback);  // at once, when there is nothing more to earn today
  void CountNumberTimeWatchAd() { AdAccumulateReward::CountAd(); }
  void Hide();
  bool IsShowing() const { return popup && popup->IsOpen(); }
  void OnCreated() override { AdAccumulateReward::BeginDay(); }

 private:
  Ref<AdAccumulateRewardPopup> popup;

  FIELDS(AdAccumulateRewardController, Component)
};

}  // namespace quorvel
