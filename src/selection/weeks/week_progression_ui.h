// The map of the story: all weeks in a row, and the roads from the chosen one to those that follow it.
#pragma once
#include <optional>

#include "engine/widgets/list_view.h"
#include "hud/jov_week_clear.h"
#include "selection/weeks/week_progression_item.h"

namespace quorvel {

class WeekProgressionUI : public Component, public ListView::Source, public WeekMap, public ShowsWeeks {
 public:
  void LoadWeekProgression();  // when it appears, and after the catalogue or the mode has changed
  void UpdateState(int week, float seconds);
  void OnClickWeekItem(int week) override;

  void Show(std::optional<int> newWeek) override;
  void ScrollToWeek(int week, float seconds) override;
  void ScrollToCurrent(float seconds);  // as far along as the player is in the story
  void PlayAnimClearWeek(int week) override;
  void PlayAnimUnlockNextWeek() override;

 private:
  int Count() override { return int(weeks.size()); }
  const Object& Model(int) override { return *weekItemPrefab; }
  void Bind(Object& cell, int row) override;
  std::optional<int> RowOf(int week) const;
  Ref<WeekProgressionItem> ItemOf(int week) const;
  void EndTelling();

  Ref<Object> weekItemPrefab;
  Ref<ListView> scrollRect;
  std::vector<WeekInfo> weeks;
  MarkedWeeks marked;  // a week that has just been won is not done yet, nor has it opened another

  FIELDS(WeekProgressionUI, Component, weekItemPrefab, scrollRect)
};

}  // namespace quorvel
