/*
 * Fills a dropdown with the weeks a player can choose and reports the chosen week by its number.
 * The options and weekNumbers run in parallel, so an index into one is an index into the other.
 * The arrows go through Step and SetWeek to the dropdown, whose change event comes back to
 * OnValueChanged and from there to OnValueChangedEvent. Show has to run first, as it builds the
 * list and begins to listen.
 */
#include "ui/widgets/week_dropdown.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/debug_log.h"

namespace quorvel {

REGISTER(WeekDropdown, NextWeek, PreviousWeek)

// The first week is for learning.
std::vector<int> WeekDropdown::WeeksToShow() {
  auto& weeks = LevelController::ins->weeks;
  std::vector<int> numbers = weeks.GetWeekNumbers();  // each once, in order
  // With weeks 0 to 3 and a last local week of 2, week 3 goes here and week 0 below, which leaves
  // 1 and 2.
  std::erase_if(numbers, [last = weeks.GetMaxWeekLocal()](int week) { return week > last; });
  if (!numbers.empty()) numbers.erase(numbers.begin());
  return numbers;
}

void WeekDropdown::Show(int initialWeek) {
  weekNumbers = WeeksToShow();
  if (weekNumbers.empty()) {
    DebugLog::LogWarning("No weeks available to show in dropdown");
    weekNumbers = {initialWeek};
  }
  std::vector<Option> options(weekNumbers.size());
  for (std::size_t i = 0; i < options.size(); ++i)
    options[i].text = LevelController::ins->weeks.GetWeekName(weekNumbers[i]);

  auto found = std::ranges::find(weekNumbers, initialWeek);
  // A week that is not in the list falls back to the first option.
  currentWeekIndex = found == weekNumbers.end() ? 0 : int(found - weekNumbers.begin());
  // Taken off before the options change, so that filling the list is not reported as a choice, and
  // showing it again does not leave two listeners.
  dropdown->onChange.Remove(this);
  dropdown->SetOptions(std::move(options));
  dropdown->Set(currentWeekIndex, false);
  dropdown->onChange.Add(this, [this](int index) { OnValueChanged(index); });
}

int WeekDropdown::GetCurrentWeek() const {
  if (weekNumbers.empty()) {
    DebugLog::LogWarning("Cannot get current week: options list is empty");
    return 0;
  }
  if (!dropdown) {
    DebugLog::LogWarning("Cannot get current week: dropdown is null");
    return weekNumbers.front();
  }
  // Asks the dropdown itself and not currentWeekIndex; a value outside the list gives the first
  // week.
  const int index = dropdown->Value();
  if (index >= 0 && index < std::ssize(weekNumbers)) return weekNumbers[index];
  DebugLog::LogWarning("Cannot get current week: dropdown value is out of range");
  return weekNumbers.front();
}

void WeekDropdown::OnValueChanged(int index) {
  if (index < 0 || index >= std::ssize(weekNumbers))
    return DebugLog::LogWarning("Cannot change value: options list is empty or index is out of range");
  DebugLog::Log("ON VALUE CHANGED: ", index, ", ", weekNumbers[index]);
  currentWeekIndex = index;
  OnValueChangedEvent(weekNumbers[index]);
}

void WeekDropdown::NextWeek() { Step(1, "next", "NEXT WEEK: "); }
void WeekDropdown::PreviousWeek() { Step(-1, "previous", "PREVIOUS WEEK: "); }

void WeekDropdown::Step(int by, const char* way, const char* title) {
  const int count = int(weekNumbers.size());
  if (count == 0) return DebugLog::LogWarning("Cannot navigate to ", way, " week: options list is empty");
  // Stops at both ends instead of going round: next on the last week selects that week again.
  const int index = std::clamp(currentWeekIndex + by, 0, count - 1);
  DebugLog::Log(title, index, ", ", count);
  SetWeek(weekNumbers[index]);
}

void WeekDropdown::SetWeek(int week) {
  if (!dropdown) return DebugLog::LogWarning("Cannot set week: dropdown is null");
  DebugLog::Log("SET WEEK: ", week, ", ", currentWeekIndex, ", ", dropdown->Value());
  auto found = std::ranges::find(weekNumbers, week);
  if (found == weekNumbers.end()) return;
  currentWeekIndex = int(found - weekNumbers.begin());
  dropdown->Set(currentWeekIndex);  // tells those who listen, if it showed another one
}

}  // namespace quorvel
