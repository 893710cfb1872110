// Finds what the stage does about an event of its chart, and does it.
#pragma once
#include "charts/note_events.h"

namespace quorvel::JOV {

// A note as events know it.
struct NoteSign {
  int note_id = 0;
  std::string note_tag;
  bool mustHitSection = false;
};

class EventHandler : public Component {
 public:
  static constexpr int ID_FOR_ALL_NOTE = -2;
  static inline Ref<EventHandler> ins;

  void AppendEventListener(const std::vector<EventItem>& items);
  void AppendNoteEventListener(const std::vector<NoteEventItem>& items);
  const NoteEventItem* GetEvent(NoteEventKind kind, const NoteSign& note) const;  // none: nothing answers

  // True keeps the game from its usual answer: making the note, scoring the hit, punishing the miss.
  bool HandleEvent(NoteEventKind kind, const NoteSign& note);
  void HandleEvent(const NoteEventItem& item);  // a planned one
  void SampleEvent();                           // for authors, to try whether an event arrives

  std::vector<EventItem> events;
  std::vector<NoteEventItem> noteEvents;

  void Created() override { ins = this; }

  FIELDS(EventHandler, Component, events, noteEvents)
};

}  // namespace quorvel::JOV
