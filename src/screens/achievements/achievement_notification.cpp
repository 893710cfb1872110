#include "screens/achievements/achievement_notification.h"

#include <algorithm>

#include "achievements/achievement_event_handler.h"
#include "engine/assets/prepare.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/late_picture.h"
#include "engine/widgets/rect_transform.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(AchievementNotificationItemController)
REGISTER(AchievementPlace)
REGISTER(AchievementNotificationController)

// A song may just have ended, whose result loads the same pictures.
static Routine Tell(Achievements achievements, ReceivedRewards received) {
  co_await Prepare({AchievementNotificationController::path, RewardReceivedPopup::path});
  AchievementNotificationController::Instance().Tell(achievements);
  if (!received.empty()) RewardReceivedPopup::Instance().Show(received);  // in the next menu
}
static const auto tells = AchievementEventHandler::Told.Answer(Tell);

void AchievementNotificationItemController::Show(const BaseAchievement& achievement) {
  txtTitle->SetText(achievement.Title());
  txtContent->SetText(achievement.Content());
  LatePicture::Show(*icon, achievement.icon.name);
  secondaryIcon->Owner().SetActive(achievement.UseAvatarAchievementFilter());
  LatePicture::Show(*secondaryIcon, achievement.SecondaryIcon().name);
  constexpr float time = 6, fold = 0.3f;
  const auto rect = Owner().Get<RectTransform>();
  ScaleTo(Owner(), 0, fold).After(time);
  Change(this, rect->sizeDelta.y, 0, fold,
         [rect](float height) { rect->sizeDelta.y = height; })  // what stands below moves up
      .After(time)
      .Ended(this, [this] { Owner().Destroy(); });
}

void AchievementPlace::Frame() {
  if (comesAfter) comesAfter->SetActive(Owner().Children().empty());
}

// What has just been done comes before older news.
void AchievementNotificationController::Tell(const Achievements& achievements) {
  waiting.insert(waiting.begin(), achievements.begin(), achievements.end());
}

static bool IsCovered() {
  const auto scene = World::The().ActiveScene().Get<SceneController>();
  return SceneLoading::IsShown() || (scene && scene->IsLeaving()) || Screens::IsAnyOpen() ||
         (RewardReceivedPopup::Exists() && RewardReceivedPopup::Instance().IsShown());
}

void AchievementNotificationController::Frame() {
  if (waiting.empty() || IsShown() || IsCovered()) return;
  const auto place = World::The().ActiveScene().InChildren<AchievementPlace>();
  if (!place) return;
  collectedAchievementContainer = place->Owner();
  const auto rest = waiting.begin() + std::min(std::ptrdiff_t(place->room), std::ssize(waiting));
  Show({waiting.begin(), rest});
  waiting.erase(waiting.begin(), rest);
}

bool AchievementNotificationController::IsShown() const {
  return collectedAchievementContainer && !collectedAchievementContainer->Children().empty();
}

void AchievementNotificationController::Show(const Achievements& achievements) {
  if (achievements.empty() || !collectedAchievementContainer) return;
  Hide();
  for (auto& achievement : achievements) {
    Object& view = Object::Copy(*collectedAchievementTemplate, collectedAchievementContainer.Get());
    view.SetActive(true);
    view.Get<AchievementNotificationItemController>()->Show(*achievement);
  }
}

void AchievementNotificationController::Hide() {
  if (!collectedAchievementContainer) return;
  for (auto& view : collectedAchievementContainer->Children()) view->Destroy();
}

}  // namespace quorvel
