// Picks a week of the catalogue, from a list or with two arrows.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/drop_down.h"

namespace quorvel {

class WeekDropdown : public Component {
 public:
  void Show(int initialWeek);
  int GetCurrentWeek() const;
  int GetCurrentWeekIndex() const { return currentWeekIndex; }
  void NextWeek();
  void PreviousWeek();
  void SetWeek(int week);  // one that is not in the list changes nothing

  Ref<DropDown> dropdown;
  Event<int> OnValueChangedEvent;  // the chosen week

 private:
  static std::vector<int> WeeksToShow();
  void OnValueChanged(int index);
  void Step(int by, const char* way, const char* title);

  std::vector<int> weekNumbers;  // in the order of the options
  int currentWeekIndex = 0;

  FIELDS(WeekDropdown, Component, dropdown)
};

}  // namespace quorvel
