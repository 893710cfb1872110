// Tells what was achieved, at the upper end of the screen. What a song has brought waits for its result, and
// nothing is told over a song.
#pragma once
#include "achievements/achievement.h"
#include "ui/popups/shared_view.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

// It goes by itself.
class AchievementNotificationItemController : public Component {
 public:
  void Show(const BaseAchievement& achievement);

 private:
  Ref<Label> txtTitle, txtContent;
  Ref<Image> icon, secondaryIcon;

  FIELDS(AchievementNotificationItemController, Component, txtTitle, txtContent, icon, secondaryIcon)
};

class AchievementNotificationController : public SharedView<AchievementNotificationController> {
 public:
  static constexpr const char* path = "ui/AchievementNotification";

  void Tell(const Achievements& achievements);  // as soon as it disturbs nobody
  void Show(const Achievements& achievements);  // in place of those that are shown
  void Hide();
  bool IsShown() const;

 private:
  void Created() override;
  void Frame() override;

  Ref<Object> collectedAchievementContainer, belowResult;  // there the upper end has its own news
  Ref<Object> collectedAchievementTemplate;
  Achievements waiting;

  FIELDS(AchievementNotificationController, Component, collectedAchievementContainer, belowResult,
         collectedAchievementTemplate)
};

}  // namespace quorvel
