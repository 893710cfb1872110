// One arrow of a song: what the chart says about it, and what has become of it in play.
#pragma once
#include <optional>

#include "charts/note_mapping.h"

namespace quorvel {

struct BoxBaseData {
  // ---- as it was written ----
  int note_id = 0;              // names its lane (charts/lanes.h); -1: no note, an event
  bool mustHitSection = false;  // it stands on the player's side
  bool gfSection = false;       // the girlfriend sings it
  std::string note_tag;         // empty for ordinary notes
  float length = 0;             // seconds that it is held
  float start_time = 0;         // seconds from the song's beginning
  std::optional<int> bpm;       // the tempo that begins with it
  int midi = 0;                 // the key that a singing voice hits

  // ---- in play ----
  bool isGenerate = false;  // handed out
  bool isPlayed = false;
  bool isSkip = false;                         // left out
  bool isMapped = false;                       // changed by the item below, or paired with a voice
  bool isBfVoice = false, isOpVoice = false;   // whose voice is heard
  std::optional<NoteMappingItem> mappingItem;  // the last that changed it
  std::string voiceDebugInfo;                  // for developers
  int offsetSortingOrder = 0;                  // how far in front of its lane it is drawn
  bool isMainNote = true;                      // of notes that are hit together; shadows sing the others
  bool isCombineNote = false;                  // of a dense group that was thinned out
  int turnIndex = 0;                           // a turn is what one side sings without a longer rest
  bool isLastNoteOfTurn = false;
  bool isSetupMainSub = false;
  bool mirrorBox = false;
  bool isSwapped = false;  // it stands on the other side than the chart says

  float end_time() const { return start_time + length; }
  bool IsLongNote() const { return length > 0; }
  bool IsInPlay() const { return note_id >= 0 && !isSkip; }

  // The same note once more. It belongs to no turn and to no dense group yet.
  BoxBaseData Again() const {
    BoxBaseData note = *this;
    note.turnIndex = 0;
    note.isCombineNote = note.isLastNoteOfTurn = note.mirrorBox = false;
    return note;
  }
};

// Whoever shows a note shares it with the chart.
using NotePtr = std::shared_ptr<BoxBaseData>;
using Notes = std::vector<NotePtr>;

}  // namespace quorvel
