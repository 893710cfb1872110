/*
 * Tells rewards one at a time, in the menu. Show and Created put them into receivedRewards through
 * Add, WaitForMenu asks MenuQueue for a turn, and Hide puts the front one away, saves the rest and
 * shows the next. While the container is shown, the front entry is the one on the screen. Entries
 * for coins or gems hold their sum back from the purse until they are put away.
 */
#include "ui/money/reward_received_popup.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "content/reward_type.h"
#include "core/texts/text_translator.h"
#include "core/values/kept_values.h"
#include "engine/draw/label.h"
#include "engine/objects/clock.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/money/purse.h"
#include "ui/scenes/menu_queue.h"

namespace quorvel {

REGISTER(RewardReceivedPopup, Hide)

std::shared_ptr<const Money> RewardReceivedPopup::HoldBack(const ReceivedReward& reward) {
  switch (reward.rewardType) {
    case RewardType::GET_COIN: return Purse::HoldBack({Currency::coin, reward.amount});
    case RewardType::GET_GEM: return Purse::HoldBack({Currency::gem, reward.amount});
    default: return nullptr;
  }
}

// ---- what waits, also from one run of the game to the next ----

namespace {
// A reward as it is saved. Its hold on the purse cannot be, so Add takes a new one when the reward
// is loaded.
struct KeptReward : Record {
  RewardType rewardType{};
  Icon icon;
  std::string title, message;
  int amount = 0;
  std::vector<std::string> earnedBy;

  explicit KeptReward(const ReceivedReward& of)
      : rewardType(of.rewardType),
        icon(of.icon),
        title(of.title),
        message(of.message),
        amount(of.amount),
        earnedBy(of.earnedBy) {}
  ReceivedReward Reward() const {
    return {.rewardType = rewardType,
            .icon = icon,
            .title = title,
            .message = message,
            .amount = amount,
            .earnedBy = earnedBy};
  }
  FIELDS(KeptReward, Record, rewardType, icon, title, message, amount, earnedBy)
};
struct KeptRewards : Record {
  std::vector<KeptReward> rewards;
  FIELDS(KeptRewards, Record, rewards)
};
}  // namespace
static constexpr const char* keptAs = "rewards-to-tell";

void RewardReceivedPopup::KeepWaiting() const {
  // The whole list is written anew, with the reward on the screen still in it. If the game ends
  // before that one is put away, it is told again.
  KeptRewards kept;
  for (auto& waiting : receivedRewards) kept.rewards.emplace_back(waiting.reward);
  Keep(keptAs, kept.rewards.empty() ? "" : ToJson(kept));
}

void RewardReceivedPopup::TellKept() {
  // Making the popup is enough, as Created loads what was kept and asks for a turn. One that
  // exists has done so already.
  if (!Exists() && !Kept<std::string>(keptAs).empty()) Instance();
}

std::vector<std::string> RewardReceivedPopup::NewSingers() {
  std::vector<std::string> singers;
  // Exists is asked first, so that this question alone does not make the popup.
  for (auto& [reward, held] : Exists() ? Instance().receivedRewards : std::deque<Waiting>())
    if (reward.rewardType == RewardType::UNLOCK_CHARACTER_BF ||
        reward.rewardType == RewardType::UNLOCK_CHARACTER_GF ||
        reward.rewardType == RewardType::UNLOCK_CHARACTER_OP)
      singers.push_back(Translated("{0}: {1}", reward.title, reward.message));
  return singers;
}

void RewardReceivedPopup::Created() {
  SharedView::Created();
  for (auto& reward : KeptRecord<KeptRewards>(keptAs).rewards) Add(reward.Reward());
  WaitForMenu();
  // What has not been put away is told again in the next menu.
  Scenes::changing.Add(*this, [this](const std::string&) {
    // Hidden without taking the front reward away. It has to be hidden first, because WaitForMenu
    // does nothing while the container is shown.
    container->Hide();
    WaitForMenu();
  });
}

void RewardReceivedPopup::Show(const ReceivedRewards& received) {
  for (auto& reward : received) Add(reward);
  KeepWaiting();
  WaitForMenu();
}

// Nobody wants to put away 100 coins three times, whether one song has brought them or several.
void RewardReceivedPopup::Add(const ReceivedReward& reward) {
  // Skips the reward on the screen, whose number is written already: a sum added to it would not
  // be seen. IsShown counts as 1 here.
  const auto first = receivedRewards.begin() + container->IsShown();
  const auto same = std::find_if(first, receivedRewards.end(), [&](auto& waiting) {
    const ReceivedReward& other = waiting.reward;
    return reward.amount > 0 && !reward.earnedBy.empty() && !other.earnedBy.empty() &&
           other.rewardType == reward.rewardType && other.icon == reward.icon;
  });
  if (same == receivedRewards.end()) return receivedRewards.push_back({reward, HoldBack(reward)});
  same->reward.amount += reward.amount;
  same->reward.earnedBy.insert(same->reward.earnedBy.end(), reward.earnedBy.begin(), reward.earnedBy.end());
  // 50 coins added to 100 that wait make one reward and one hold of 150. The new hold is taken
  // before the old one goes, so the purse does not show the 100 in between.
  same->held = HoldBack(same->reward);
}

void RewardReceivedPopup::WaitForMenu() {
  if (receivedRewards.empty() || container->IsShown()) return;
  // What the inner function returns lets the queue ask whether the popup is still up.
  MenuQueue::Instance().AddOnTop("reward", [this] {
    ShowRewardReceivedPopup();
    return [this] { return container->IsShown(); };
  });
}

bool RewardReceivedPopup::HasRewardReceived() const {
  // The one on the screen does not count: a single reward gives false while it is shown, and true
  // while it waits.
  return receivedRewards.size() > std::size_t(container->IsShown());
}

void RewardReceivedPopup::ShowRewardReceivedPopup() {
  // Taken anew for each reward, as Hide measures its pause from here.
  shownSince = Time().real;
  container->Show();
  ShowRewardPopup(receivedRewards.front().reward);
}

static std::string ReasonFor(const ReceivedReward& reward) {
  constexpr std::size_t mostNames = 3;
  const auto& reasons = reward.earnedBy;
  // Up to three reasons are named; four become "For 4 achievements".
  if (reasons.size() > mostNames) return Translated("For {0} achievements", reasons.size());
  return reasons.empty() ? "" : Translated("For: {0}", fmt::format("{}", fmt::join(reasons, " · ")));
}

void RewardReceivedPopup::ShowRewardPopup(const ReceivedReward& reward) {
  // An empty text switches its whole object off, so a reward with amount 0 shows no number.
  auto write = [](Label& label, const std::string& text) {
    label.SetText(text);
    label.Owner().SetActive(!text.empty());
  };
  write(*rewardText, reward.title);
  write(*numText, reward.amount == 0 ? "" : "x" + std::to_string(reward.amount));
  write(*guideText, reward.message);
  write(*reasonText, ReasonFor(reward));
  rewardIcon->picture = reward.icon.Picture();
  rewardIcon->Owner().Parent()->SetActive(bool(reward.icon));  // without one, the words stand in the middle
  confetti->Play();
}

void RewardReceivedPopup::Hide() {
  constexpr double doubleTap = 0.3;  // its second half belongs to the reward before
  if (!container->IsShown() || Time().real - shownSince < doubleTap) return;
  // The flight takes its own hold before the entry is dropped, so the sum stays out of the purse
  // until the coins arrive. Other rewards hold nothing, and nothing flies.
  if (auto money = receivedRewards.front().held)
    CurrencyAnimationController::Instance().Play(*money, rewardIcon->Owner());
  receivedRewards.pop_front();
  // Saved before the next one shows, so that a reward put away is not told again after a restart.
  KeepWaiting();
  container->Hide();
  // The next reward follows in the same turn, without asking the queue again.
  if (!receivedRewards.empty()) ShowRewardReceivedPopup();
}

}  // namespace quorvel
