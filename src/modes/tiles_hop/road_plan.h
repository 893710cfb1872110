// What the next platform of the road is like: for which note, when, in which lane, and whether it sways.
#pragma once
#include "engine/objects/random.h"
#include "modes/tiles_hop/note_queue.h"
#include "modes/tiles_hop/tuning.h"

namespace quorvel::TilesHop {

// Where it lies follows from its time and its lane alone.
struct PlatformPlan {
  NoteDataPtr noteData;  // none: the first platform, and those after the player's last note
  float timePlay = 0;    // seconds of the song
  int currentLane = 2;
  bool isMoving = false;

  int NoteID() const { return noteData ? noteData->note_id : 0; }
};

class RoadPlan {
 public:
  explicit RoadPlan(NoteQueue& notes, Random& dice = Dice()) : notes_(notes), dice_(dice) {}

  DNBChangeLaneConfig laneConfig;
  void TakeLaneConfig(int experience);

  PlatformPlan Begin(float startTime);
  PlatformPlan Next(bool mayMove);

  int GetNextLane(const PlatformPlan& from, const PlatformPlan& to);
  bool IsPlatformMoving(float gapAfter, float gapBefore);
  bool IsProbabilityMovingNote(int r);  // r: from 0 to 99

 private:
  NoteQueue& notes_;
  Random& dice_;
  PlatformPlan last_;
  int movingChance_ = 0;  // percent
};

}  // namespace quorvel::TilesHop
