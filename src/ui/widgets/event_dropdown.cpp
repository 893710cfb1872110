/*
 * Translates between the dropdown's option numbers and event ids by their position in eventIds.
 */
#include "ui/widgets/event_dropdown.h"

#include <algorithm>

namespace quorvel {

REGISTER(EventDropdown, OnValueChanged)

void EventDropdown::Created() {
  dropdown->onChange.Add(this, [this](int option) { OnValueChanged(option); });
}

void EventDropdown::SetEvent(int eventId) {
  currentEventId = eventId;
  const auto found = std::ranges::find(eventIds, eventId);
  if (found != eventIds.end()) dropdown->Set(int(found - eventIds.begin()), false);
}

int EventDropdown::GetCurrentEvent() const {
  const int option = dropdown->Value();
  // With ids {10, 20}, option 1 gives 20; option -1 or 2 gives currentEventId, which SetEvent
  // stores even for an id that has no option.
  return option >= 0 && option < std::ssize(eventIds) ? eventIds[std::size_t(option)] : currentEventId;
}

void EventDropdown::OnValueChanged(int option) {
  if (option < 0 || option >= std::ssize(eventIds)) return;
  currentEventId = eventIds[std::size_t(option)];
  OnValueChangedEvent(currentEventId);
}

}  // namespace quorvel
