#include "event_handler.h"

#include "charts/song_play.h"
#include "engine/objects/log.h"

namespace quorvel::JOV {

REGISTER(EventHandler, SampleEvent)

void EventHandler::AppendEventListener(const std::vector<EventItem>& items) {
  events.insert(events.end(), items.begin(), items.end());
}

void EventHandler::AppendNoteEventListener(const std::vector<NoteEventItem>& items) {
  noteEvents.insert(noteEvents.end(), items.begin(), items.end());
}

const NoteEventItem* EventHandler::GetEvent(NoteEventKind kind, const NoteSign& note) const {
  if (kind == NoteEventKind::NONE) return nullptr;
  for (auto& item : noteEvents)
    if (item.eventType == kind && (item.noteID == ID_FOR_ALL_NOTE || item.noteID == note.note_id) &&
        item.noteTag == note.note_tag && item.mustHitSection == note.mustHitSection)
      return &item;
  return nullptr;
}

bool EventHandler::HandleEvent(NoteEventKind kind, const NoteSign& note) {
  const NoteEventItem* found = GetEvent(kind, note);
  if (!found) return false;
  auto run = [this, kind, item = *found]() mutable {  // a copy: the list may change before it runs
    if (kind == NoteEventKind::DATA_MUSIC_TRIGGER)
      HandleEvent(item);
    else
      item.onTrigger();
  };
  bool replaces = kind != NoteEventKind::GENERATE_NOTE || found->ignoreGenerateNote;
  if (found->delayTime > 0)
    After(found->delayTime, run);
  else
    run();
  return replaces;
}

void EventHandler::HandleEvent(const NoteEventItem& item) {
  if (SongPlay::Running) SongPlay::Running->HandleEvent(item);
}

void EventHandler::SampleEvent() { Log("Trigger Sample Event"); }

}  // namespace quorvel::JOV
