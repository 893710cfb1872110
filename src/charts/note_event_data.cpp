#include "note_event_data.h"

#include <fmt/format.h>

namespace quorvel {

NoteEventData NoteEventData::AtTime(float seconds) const {
  NoteEventData event = *this;
  event.startTime = seconds;
  event.name = fmt::format("{} - {}", seconds, tag);
  return event;
}

bool NoteEventData::IsDue(float time, int step, int beat) const {
  if (isTrigger) return false;
  return (startTime >= 0 && startTime <= time) || (curStep >= 0 && curStep <= step) ||
         (curBeat >= 0 && curBeat <= beat);
}

void NoteEventData::Pass() {
  isTrigger = true;
  name += " - Done";
}

}  // namespace quorvel
