// What the chart plans beside its notes: the show. Each event comes with up to three values, as texts; what
// is missing or unreadable takes its usual value.
#pragma once
#include <set>
#include <string>

#include "charts/note_events.h"

namespace quorvel {

class GameController;

class ChartEvents {
 public:
  explicit ChartEvents(GameController& game) : game_(game) {}

  void HandleEvent(const JOV::NoteEventItem& item);
  void ResetNoteEventItems();  // for ways to play where notes that are hit or missed plan nothing

 private:
  void Show(const JOV::NoteEventItem& item);
  void Shake(const JOV::NoteEventItem& item);
  void ZoomStage(const JOV::NoteEventItem& item);
  void TellUnknown(const JOV::NoteEventItem& item);

  GameController& game_;
  std::set<std::string> unknown_;  // named in the log already
};

}  // namespace quorvel
