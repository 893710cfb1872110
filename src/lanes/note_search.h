// Which note a press means.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/ref.h"
#include "engine/objects/shapes.h"

namespace quorvel {

class Board;
class BoxBase;
class LaneGameController;
struct Press;

// Keeps no results between calls; each search reads the live notes anew.
class NoteSearch {
 public:
  using BoxRefs = std::vector<Ref<BoxBase>>;

  explicit NoteSearch(LaneGameController& game) : game_(game) {}

  BoxRefs GetBoxTouched(const Press& press, bool longOnly) const;  // the best one first
  // True also for notes whose miss was already handled, as long as they were not touched.
  bool HasMissedNoteInTouchArea(const Board& board) const;

 private:
  static bool IsTouchInBoxArea(Vec2 position, const BoxBase& note);
  // Needs the game for its judgement scale, so unlike the strict test it cannot be static.
  bool IsTouchOnBox(Vec2 position, const BoxBase& note) const;

  LaneGameController& game_;
};

}  // namespace quorvel
