// Picks one of several events. Whoever shows it fills in the options and, in the same order, their ids.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/drop_down.h"

namespace quorvel {

class EventDropdown : public Component {
 public:
  void SetEvent(int eventId);                           // selects its option, if it has one
  void Show(int eventId) { currentEventId = eventId; }  // the widget stays as it is
  int GetCurrentEvent() const;
  void OnValueChanged(int option);

  Ref<DropDown> dropdown;
  std::vector<int> eventIds;
  int currentEventId = 0;          // set or picked last
  Event<int> OnValueChangedEvent;  // the id that was picked

  FIELDS(EventDropdown, Component, dropdown, eventIds, currentEventId, OnValueChangedEvent)

 private:
  void Created() override;
};

}  // namespace quorvel
