/*
 * Builds a row of week cells, then marks and links them each time it is shown. Show switches the
 * object on, loads the cells and applies the state, in that order, because the later steps work on
 * the items of the earlier ones. A week that has just opened is passed along as newWeek and shown
 * as closed, until the unlock animation has played and the roads are drawn again. Scrolling and
 * animations find their cell by week number and do without it when there is none.
 */
#include "selection/week_progression_ui.h"

#include <algorithm>

#include "catalogue/level_controller.h"

namespace quorvel {

REGISTER(WeekProgressionUI)

void WeekProgressionUI::Show(int newWeek) {
  Owner().SetActive(true);
  LoadWeekProgression();
  UpdateState(newWeek);
}

// ---- the row of weeks ----

void WeekProgressionUI::LoadWeekProgression() {
  // A filled row is kept as it is, so which weeks have cells is settled by the currentWeek of the
  // call that filled it.
  if (!items.empty()) return;
  constexpr int most = 10;
  const auto& level = *LevelController::ins;
  const float width = RectTransform::Of(weekItemPrefab.Get())->Size().x;
  for (auto& info : level.weeks.weeksInfo) {
    if (info.week < level.currentWeek || std::ssize(items) == most) continue;
    Object& item = Object::Copy(*weekItemPrefab, &weekContainer->Owner());
    // With a width of 200 the cells stand at x = 100, 300 and 500, and three of them make the
    // container 600 wide.
    item.position.x = width * (float(items.size()) + 0.5f);
    item.SetActive(true);
    items.push_back(item.Get<WeekProgressionItem>());
    // UpdateState dereferences weekInfo, and the SetInfo overload it calls does not fill it, so it
    // has to be set here.
    items.back()->weekInfo = info;
  }
  weekContainer->sizeDelta.x = width * float(items.size());
}

Ref<WeekProgressionItem> WeekProgressionUI::ItemOf(int week) const {
  auto found = std::ranges::find_if(items, [&](auto& item) { return item->week == week; });
  return found == items.end() ? nullptr : *found;
}

// The present week is finished only when its animation says so, and the new one is still closed.
void WeekProgressionUI::UpdateState(int newWeek) {
  auto& level = *LevelController::ins;
  for (auto& item : items) {
    const WeekInfo info = *item->weekInfo;
    const bool isPresent = info.week == level.currentWeek;
    const bool isOpen = info.week != newWeek && level.weeks.IsWeekUnlocked(level.gameMode, info.week);
    const bool isDone = !isPresent && level.weeks.IsWeekCompleted(level.gameMode, info.week);
    item->SetInfo(info.week, info.weekId, "ui/covers/" + info.weekId, info.weekName, isOpen, isDone);
    item->SetScale(isPresent ? 1.1f : 1);
    item->SetWeekSelected(isPresent);
  }
  // Roads come last: ItemOf compares the week number that SetInfo has only just written into each
  // cell.
  DrawWeekLines(newWeek);
}

// The first road is a straight one to the neighbour, the others go round what lies between.
void WeekProgressionUI::DrawWeekLines(int newWeek) {
  auto& level = *LevelController::ins;
  for (auto& item : items) {
    const auto nexts = level.weeks.GetNextWeeks(item->week);
    // From week 3 with 4 as the first next week, numbering starts at road 0; with 5 first the gap
    // is 2 and it starts at road 1. A next week without a cell uses up no number.
    int road = !nexts.empty() && nexts.front() - item->week > 1 ? 1 : 0;
    for (int next : nexts)
      if (auto target = ItemOf(next))
        item->DrawLine(target->Owner().position.x - item->Owner().position.x, road++,
                       next != newWeek && level.weeks.IsWeekUnlocked(level.gameMode, next));
  }
}

// ---- what happens on it ----

void WeekProgressionUI::ScrollToWeek(int week, float seconds) {
  auto found = std::ranges::find(items, ItemOf(week));
  // The third of four cells gives 2 / 4 = 0.5. A week without a cell scrolls to the start, which
  // also keeps an empty row from dividing by zero.
  const float part = found == items.end() ? 0 : float(found - items.begin()) / float(items.size());
  Change(this, scrollRect->Part().x, part, seconds, [this](float to) { scrollRect->SetPart({to, 0}); });
}

void WeekProgressionUI::PlayAnimClearWeek(int week) {
  if (auto item = ItemOf(week)) Sequence(this).Then(item->Finish()).Then(item->Pulse());
}

void WeekProgressionUI::PlayAnimUnlockNextWeek() {
  const auto& level = *LevelController::ins;
  Sequence steps(this);
  if (auto present = ItemOf(level.currentWeek)) steps.Then(present->Finish()).Then(present->Pulse());
  for (int next : level.weeks.GetNextWeeksCanUnlock(level.currentWeek))
    if (auto item = ItemOf(next)) steps.Then(item->Open()).Then(item->Pulse());
  // Drawing with -1 in place of a new week lets the roads take their real colours, now that the
  // locks have faded.
  steps.Ended(this, [this] { DrawWeekLines(-1); });
}

}  // namespace quorvel
