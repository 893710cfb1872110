#include "note_event_data.h"

#include <fmt/format.h>

#include "charts/data_event_handler.h"

namespace quorvel {

static NoteEventData Named(NoteEventData event) {
  event.name = fmt::format("{} - {}", event.startTime, event.tag);
  return event;
}

NoteEventData NoteEventData::AtTime(float seconds) const {
  NoteEventData event = *this;
  event.startTime = seconds;
  return Named(event);
}

NoteEventData NoteEventData::AtStep(int step) const {
  NoteEventData event = *this;
  event.curStep = step;
  if (auto stage = DataEventHandler::ins) event.startTime = stage->GetTimeByCurStep(step);
  return Named(event);
}

NoteEventData NoteEventData::AtBeat(int beat) const {
  NoteEventData event = *this;
  event.curBeat = beat;
  if (auto stage = DataEventHandler::ins) event.startTime = stage->GetTimeByCurBeat(beat);
  return Named(event);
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
