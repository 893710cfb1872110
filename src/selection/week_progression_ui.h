// The map of the story: the weeks from the present one on, and the roads between them.
#pragma once
#include "engine/widgets/scroll_view.h"
#include "hud/jov_week_clear.h"
#include "selection/week_progression_item.h"

namespace quorvel {

class WeekProgressionUI : public Component, public WeekMap {
 public:
  void Show(int newWeek) override;
  void ScrollToWeek(int week, float seconds) override;
  void PlayAnimClearWeek(int week) override;
  void PlayAnimUnlockNextWeek() override;

 private:
  void LoadWeekProgression();
  void DrawWeekLines(int newWeek);
  void UpdateState(int newWeek);
  Ref<WeekProgressionItem> ItemOf(int week) const;

  Ref<Object> weekItemPrefab;
  Ref<RectTransform> weekContainer;
  Ref<ScrollView> scrollRect;
  std::vector<Ref<WeekProgressionItem>> items;

  FIELDS(WeekProgressionUI, Component, weekItemPrefab, weekContainer, scrollRect)
};

}  // namespace quorvel
