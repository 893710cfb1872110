// All that players can be proud of: what they have done first, then what is still to do. A tap on one of
// those leads to where it can be done.
#pragma once
#include "achievements/achievement.h"
#include "engine/widgets/list_view.h"
#include "ui/scenes/screens.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class AchievementItemController : public Component {
 public:
  void Show(const AchievementPtr& achievement);
  void OnClick();

 private:
  void ShowProgress(bool isCollected) const;

  Ref<Label> txtTitle, txtContent, txtProgressDetail, txtReward;
  Ref<Image> icon, secondaryIcon, progress;
  Ref<Object> locked, blur;  // until it is collected
  Ref<Object> progressContainer;
  AchievementPtr achievement;

  FIELDS(AchievementItemController, Component, txtTitle, txtContent, txtProgressDetail, txtReward, icon,
         secondaryIcon, progress, locked, blur, progressContainer)
};

class AchievementListController : public Component, public ListView::Source {
 public:
  void Show();

 private:
  int Count() override { return int(shown.size()); }
  const Object& Model(int) override { return *achievementItemTemplate; }
  void Bind(Object& cell, int row) override { cell.Get<AchievementItemController>()->Show(shown[row]); }

  Ref<Object> achievementItemTemplate;
  Ref<ListView> achievementContainer;
  std::shared_ptr<AchievementCollection> collection;
  Achievements shown;

  FIELDS(AchievementListController, Component, achievementItemTemplate, achievementContainer, collection)
};

class AchievementCenterController : public Page {
  void Show(const std::string& about) override;

  Ref<AchievementListController> achievementListController;

  FIELDS(AchievementCenterController, Page, achievementListController)
};

}  // namespace quorvel
