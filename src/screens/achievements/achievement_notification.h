// Tells what was achieved, where a screen has room for it. What a song has brought waits for its result.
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

// On an empty place of a screen: news cover no text and no button there.
class AchievementPlace : public Component {
 public:
  int room = 2;  // so many at a time

 private:
  void Frame() override;

  Ref<Object> comesAfter;  // what stands there otherwise

  FIELDS(AchievementPlace, Component, room, comesAfter)
};

class AchievementNotificationController : public SharedView<AchievementNotificationController> {
 public:
  static constexpr const char* path = "ui/AchievementNotification";

  void Tell(const Achievements& achievements);  // as soon as there is a place for it
  void Show(const Achievements& achievements);  // in place of those that are shown
  void Hide();
  bool IsShown() const;

 private:
  void Frame() override;

  Ref<Object> collectedAchievementContainer;  // the place that the present screen has
  Ref<Object> collectedAchievementTemplate;
  Achievements waiting;

  FIELDS(AchievementNotificationController, Component, collectedAchievementContainer,
         collectedAchievementTemplate)
};

}  // namespace quorvel
