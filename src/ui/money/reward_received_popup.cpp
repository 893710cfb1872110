#include "ui/money/reward_received_popup.h"

#include "engine/draw/label.h"
#include "engine/objects/clock.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/money/purse.h"

namespace quorvel {

REGISTER(RewardReceivedPopup, Hide)

static std::shared_ptr<const Money> HoldBack(const ReceivedReward& reward) {
  switch (reward.rewardType) {
    case RewardType::GET_COIN: return Purse::HoldBack({Currency::coin, reward.amount});
    case RewardType::GET_GEM: return Purse::HoldBack({Currency::gem, reward.amount});
    default: return nullptr;
  }
}

void RewardReceivedPopup::Show(const ReceivedRewards& received) {
  for (auto& reward : received) receivedRewards.push_back({reward, HoldBack(reward)});
  if (!container->IsShown()) ShowRewardReceivedPopup();
}

void RewardReceivedPopup::ShowRewardReceivedPopup() {
  if (receivedRewards.empty()) return;
  const Waiting next = std::move(receivedRewards.front());
  receivedRewards.pop_front();
  shownMoney = next.held;
  shownSince = Time().real;
  container->Show();
  ShowRewardPopup(next.reward);
}

void RewardReceivedPopup::ShowRewardPopup(const ReceivedReward& reward) {
  auto write = [](Label& label, const std::string& text) {
    label.SetText(text);
    label.Owner().SetActive(!text.empty());
  };
  write(*rewardText, reward.title);
  write(*numText, reward.amount == 0 ? "" : "x" + std::to_string(reward.amount));
  write(*guideText, reward.message);
  rewardIcon->picture = reward.icon.Picture();
  confetti->Play();
}

void RewardReceivedPopup::Hide() {
  constexpr double doubleTap = 0.3;  // its second half belongs to the reward before
  if (!container->IsShown() || Time().real - shownSince < doubleTap) return;
  if (shownMoney) CurrencyAnimationController::Instance().Play(*shownMoney, rewardIcon->Owner());
  shownMoney.reset();
  container->Hide();
  ShowRewardReceivedPopup();
}

}  // namespace quorvel
