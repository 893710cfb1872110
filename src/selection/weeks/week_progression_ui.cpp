/*
 * Shows the weeks as a row and can hold back what was just won until an animation has told it.
 * Show sets the marks, loads the weeks and moves to the current one; the animations then fade and
 * pulse the cells, and EndTelling clears the marks so that the real state appears. Bind hands the
 * marks to each cell, so they have to be set before the row is loaded.
 */
#include "selection/weeks/week_progression_ui.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "engine/objects/place_in.h"

namespace quorvel {

REGISTER(WeekProgressionUI, ScrollToCurrent)

void WeekProgressionUI::LoadWeekProgression() {
  weeks = LevelController::ins->weeks.GetPages();
  scrollRect->SetSource(this);
}

void WeekProgressionUI::UpdateState(int week, float seconds) {
  marked.chosen = week;
  scrollRect->Refresh();
  ScrollToWeek(week, seconds);
}

void WeekProgressionUI::ScrollToWeek(int week, float seconds) {
  scrollRect->Stop();
  // A week without a row leads to the first one.
  MoveTo(scrollRect->content, scrollRect->PlaceFor(RowOf(week).value_or(0), 0.5f), seconds);
}

void WeekProgressionUI::ScrollToCurrent(float seconds) {
  const auto& level = *LevelController::ins;
  const int last = level.weeks.GetMaxWeek();
  // Week 3 with a highest week of 12 gives 0.25. The clamp keeps the part within the row, and a
  // highest week of 0 gives 0 instead of a division by zero.
  const float part = last > 0 ? std::clamp(float(level.currentWeek()) / float(last), 0.f, 1.f) : 0;
  scrollRect->Stop();
  Change(this, scrollRect->Part().x, part, seconds, [this](float to) { scrollRect->SetPart({to, 0}); });
}

void WeekProgressionUI::OnClickWeekItem(int week) {
  // The mark of the chosen week is not touched here; it moves when UpdateState is called.
  if (auto screen = Owner().InParents<ChoosesWeeks>()) screen->SelectWeek(week);
}

// ---- the row of weeks ----

std::optional<int> WeekProgressionUI::RowOf(int week) const {
  return PlaceIn(weeks, std::ranges::find(weeks, week, &WeekInfo::week));
}

Ref<WeekProgressionItem> WeekProgressionUI::ItemOf(int week) const {
  const auto row = RowOf(week);
  // An unknown week and a row without a cell both end in null, which the animations skip.
  const Ref<Object> cell = row ? scrollRect->Cell(*row) : nullptr;
  return cell ? cell->Get<WeekProgressionItem>() : nullptr;
}

void WeekProgressionUI::Bind(Object& cell, int row) {
  // The step runs along x only, one cell width for each place, so the roads lead sideways.
  cell.Get<WeekProgressionItem>()->ShowAmong(weeks, row, {Size(row, Axis::x), 0}, marked);
}

// ---- what happens on it ----

void WeekProgressionUI::Show(std::optional<int> newWeek) {
  const int won = LevelController::ins->currentWeek();
  Owner().SetActive(true);
  marked.seemsUnfinished = won;
  marked.seemsClosed = newWeek;
  LoadWeekProgression();
  UpdateState(won, 0);
}

void WeekProgressionUI::EndTelling() {
  marked.seemsUnfinished = marked.seemsClosed = std::nullopt;
  scrollRect->Refresh();
}

void WeekProgressionUI::PlayAnimClearWeek(int week) {
  if (auto item = ItemOf(week))
    Sequence(this).Then(item->Finish()).Then(item->Pulse()).Ended(this, &WeekProgressionUI::EndTelling);
}

void WeekProgressionUI::PlayAnimUnlockNextWeek() {
  const auto& level = *LevelController::ins;
  Sequence steps(this);
  if (auto present = ItemOf(level.currentWeek())) steps.Then(present->Finish()).Then(present->Pulse());
  for (int next : level.weeks.GetNextWeeksCanUnlock(level.currentWeek()))
    if (auto item = ItemOf(next)) steps.Then(item->Open()).Then(item->Pulse());
  // The marks are cleared only after the last tween; any sooner, the refresh would show the locks
  // gone before they fade.
  steps.Ended(this, &WeekProgressionUI::EndTelling);
}

}  // namespace quorvel
