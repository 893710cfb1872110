// What a battle tells of the notes that were played.
#pragma once
#include "core/values/game_config.h"

namespace quorvel {

struct NoteMilestone : Record {
  int noteNumber = 0;
  float accuracy = 0;

  FIELDS(NoteMilestone, Record, noteNumber, accuracy)
};

struct RecordingNote : Record {
  int id = 0, point = 0, rewardScore = 0;

  int BoxState() const;  // 0 perfect, 1 good, 2 cool, 3 bad

  FIELDS(RecordingNote, Record, id, point, rewardScore)
};

struct NoteCollection : Record {
  std::vector<NoteMilestone> noteMilestones;
  std::vector<RecordingNote> recordingNotes;

  FIELDS(NoteCollection, Record, noteMilestones, recordingNotes)
};

inline int RecordingNote::BoxState() const {
  // A score at or above the perfect one is box 0, so bonus points on top do no harm. Good and cool
  // must match exactly: a score that lies between two of these values ends in box 3, like a miss
  // of all three.
  if (rewardScore >= GameConfig.SCORE_TOUCHED_PERFECT) return 0;
  if (rewardScore == GameConfig.SCORE_TOUCHED_GOOD) return 1;
  return rewardScore == GameConfig.SCORE_TOUCHED_COOL ? 2 : 3;
}

}  // namespace quorvel
