#include "screens/achievements/achievement_notification.h"

#include <algorithm>

#include "achievements/achievement_event_handler.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "hud/game_result_scene_controller.h"
#include "play/game_controller.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(AchievementNotificationItemController)
REGISTER(AchievementNotificationController)

// Nobody wants to put away 100 coins three times.
static ReceivedRewards AddedUp(const ReceivedRewards& received) {
  ReceivedRewards sums;
  for (auto& reward : received) {
    const auto same = std::ranges::find_if(sums, [&](auto& sum) {
      return reward.amount > 0 && sum.rewardType == reward.rewardType && sum.icon == reward.icon;
    });
    same == sums.end() ? sums.push_back(reward) : void(same->amount += reward.amount);
  }
  return sums;
}

static const auto tells = AchievementEventHandler::Told.Answer(
    [](const Achievements& achievements, const ReceivedRewards& received) {
      AchievementNotificationController::Instance().Tell(achievements);
      if (!received.empty()) RewardReceivedPopup::Instance().Show(AddedUp(received));  // in the next menu
    });

void AchievementNotificationItemController::Show(const BaseAchievement& achievement) {
  txtTitle->SetText(achievement.Title());
  txtContent->SetText(achievement.Content());
  icon->picture = achievement.icon.Picture();
  secondaryIcon->Owner().SetActive(achievement.UseAvatarAchievementFilter());
  secondaryIcon->picture = achievement.SecondaryIcon().Picture();
  ScaleTo(Owner(), 0, 0.5f).After(6).Ended(this, [this] { Owner().Destroy(); });
}

void AchievementNotificationController::Created() {
  SharedView::Created();
  Scenes::changing.Add(*this, [this](const std::string&) { Hide(); });
}

// What has just been done comes before older news.
void AchievementNotificationController::Tell(const Achievements& achievements) {
  waiting.insert(waiting.begin(), achievements.begin(), achievements.end());
}

static bool IsGoodTime() {
  const auto scene = World::The().ActiveScene().Get<SceneController>();
  return !GameController::THIS && scene && !scene->IsLeaving() && !SceneLoading::IsShown() &&
         Scenes::ActiveName() != SceneController::SCENE_HOME;
}

void AchievementNotificationController::Frame() {
  if (!belowResult->Children().empty() && Screens::IsCovered()) Hide();  // the result is no longer there
  if (waiting.empty() || !IsGoodTime() || IsShown()) return;
  const std::ptrdiff_t atOnce = GameResultSceneController::ins ? 2 : 3;  // more would cover buttons
  const auto rest = waiting.begin() + std::min(atOnce, std::ssize(waiting));
  Show({waiting.begin(), rest});
  waiting.erase(waiting.begin(), rest);
}

bool AchievementNotificationController::IsShown() const {
  return !collectedAchievementContainer->Children().empty() || !belowResult->Children().empty();
}

void AchievementNotificationController::Show(const Achievements& achievements) {
  if (achievements.empty()) return;
  Hide();
  const Ref<Object> place = GameResultSceneController::ins ? belowResult : collectedAchievementContainer;
  for (auto& achievement : achievements) {
    Object& view = Object::Copy(*collectedAchievementTemplate, place.Get());
    view.SetActive(true);
    view.Get<AchievementNotificationItemController>()->Show(*achievement);
  }
}

void AchievementNotificationController::Hide() {
  for (auto& place : {collectedAchievementContainer, belowResult})
    for (auto& view : place->Children()) view->Destroy();
}

}  // namespace quorvel
