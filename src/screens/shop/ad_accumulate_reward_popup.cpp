/*
 * OnWatchAd opens the popup or reuses the open one, and hands it what is to follow. The popup
 * collects these callbacks and runs them when it is disabled, whatever closed it. If enough ads
 * were counted, GiveReward books the reward and plays it out, and `canClose` keeps Leave from
 * closing the screen until that is over.
 */
#include "screens/shop/ad_accumulate_reward_popup.h"

#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "ui/money/reward_received_popup.h"

namespace quorvel {

REGISTER(AdAccumulateRewardPopup, Leave)
REGISTER(AdAccumulateRewardController)

// ---- the screen ----

void AdAccumulateRewardPopup::Show(std::function<void()> callback) {
  // Stored before the early return, so that a caller who comes during a reward is still answered
  // when the popup closes.
  pendingCallbacks.push_back(std::move(callback));
  if (!canClose) return;  // a reward is on its way
  const int ads = AdAccumulateReward::Counted();
  const bool isFull = ads >= AdAccumulateReward::PerReward();
  // A full row is drawn with one box less, so that GiveReward can tick the last one before the
  // player's eyes. With 5 per reward, 4 are ticked at first.
  Refresh(isFull ? ads - 1 : ads);
  if (isFull) Run(GiveReward());
}

void AdAccumulateRewardPopup::Refresh(int ads) {
  const int perReward = AdAccumulateReward::PerReward();
  titleTxt->SetText(Translated("Thank for watching ads\nReceive an reward after {0} more ads",
                               perReward - AdAccumulateReward::Counted()));
  for (int i = 0; i < int(checkBoxAnimations.size()); ++i) {
    CheckBoxAnimation& box = *checkBoxAnimations[std::size_t(i)];
    box.Owner().SetActive(i < perReward);
    box.Init(i < ads);
  }
  progressImg->amount = float(ads) / float(perReward);
  if (const auto reward = AdAccumulateReward::Next()) {
    rewardIconImg->picture = reward->icon.Picture();
    const std::string told = reward->description.empty() ? Translated(reward->title) : reward->Description();
    rewardDescriptionTxt->SetText(reward->num > 1 ? told + " x" + std::to_string(reward->num) : told);
  }
  numRewardRemainTxt->SetText(Translated("Daily limit reward\n{0}/{1}", AdAccumulateReward::ReceivedToday(),
                                         GameConfig.NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY));
}

// It is booked first. All that follows only shows it.
Routine AdAccumulateRewardPopup::GiveReward() {
  canClose = false;
  const int last = AdAccumulateReward::PerReward() - 1;
  const ReceivedRewards received = AdAccumulateReward::Take();
  std::vector<std::shared_ptr<const Money>> held;
  // Held until the clear() below, so that purses do not show the gain before the reward popup
  // does.
  for (auto& reward : received) held.push_back(RewardReceivedPopup::HoldBack(reward));
  co_await RealSeconds(0.5f);
  Change(this, progressImg->amount, 1.f, 0.5f, [this](float part) { progressImg->amount = part; })
      .Unscaled()
      .Ended(this, [this, last] {
        if (last < int(checkBoxAnimations.size())) checkBoxAnimations[std::size_t(last)]->Toggle();
      });
  co_await RealSeconds(1);
  RewardReceivedPopup::Instance().Show(received);
  held.clear();
  co_await RealSeconds(0.2f);
  canClose = true;
  // Leave does nothing while `canClose` is false, so this must come after it is set again.
  if (AdAccumulateReward::IsOverForToday()) co_return Leave();
  Refresh(AdAccumulateReward::Counted());  // others may have been shown meanwhile
}

void AdAccumulateRewardPopup::Leave() {
  if (canClose) Close();
}

// Whatever closes it: the ads that wait for it follow.
void AdAccumulateRewardPopup::Disabled() {
  Page::Disabled();
  // The list is emptied before the first callback runs. One that calls Show again then adds to a
  // new list, not to the one being walked through.
  for (auto& callback : std::exchange(pendingCallbacks, {})) callback();
}

// ---- the service ----

void AdAccumulateRewardController::OnWatchAd(std::function<void()> callback) {
  auto follow = [callback = std::move(callback)] {
    if (callback) callback();
  };
  // Booking the day's last reward can end the day while the popup still shows it. The caller then
  // waits for the popup as well, instead of going ahead at once.
  if (AdAccumulateReward::IsOverForToday() && !IsShowing()) return follow();
  if (!IsShowing()) popup = Screens::Open<AdAccumulateRewardPopup>("ad-rewards");
  popup->Show(std::move(follow));
}

void AdAccumulateRewardController::Hide() {
  if (IsShowing()) popup->Close();
}

}  // namespace quorvel
