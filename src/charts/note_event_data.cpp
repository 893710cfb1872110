/*
 * Makes timed copies of a planned event, tells whether it is due, and marks it as done, after
 * which it is not due again.
 */
#include "note_event_data.h"

#include <fmt/format.h>

namespace quorvel {

NoteEventData NoteEventData::AtTime(std::optional<float> seconds) const {
  NoteEventData event = *this;
  event.startTime = seconds;
  event.name = seconds ? fmt::format("{} - {}", *seconds, tag) : tag;
  return event;
}

bool NoteEventData::IsDue(float time, std::optional<int> step, std::optional<int> beat) const {
  if (isTrigger) return false;
  // An empty optional is less than any number, so a moment that is not set fails the first test,
  // and an unknown step or beat the second.
  return (startTime >= 0 && startTime <= time) || (curStep >= 0 && curStep <= step) ||
         (curBeat >= 0 && curBeat <= beat);
}

void NoteEventData::Pass() {
  isTrigger = true;
  name += " - Done";
}

}  // namespace quorvel
