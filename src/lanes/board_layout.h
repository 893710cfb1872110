// The boards of a scene, and how their lines stand on the screen: where the player wants them.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class Board;
class LaneGameController;

class BoardLayout {
 public:
  explicit BoardLayout(LaneGameController& game) : game_(game) {}

  // ---- none: the scene has no such one ----
  Ref<Board> BoardOf(bool isOpponent) const;  // where that side's notes come; else the first
  Ref<Board> BoardAt(Vec2 place) const;       // that a touch there means
  std::vector<Ref<Board>> PlayedBoards() const;
  bool AreTwoPlaying() const { return PlayedBoards().size() > 1; }

  void CheckBoards();  // says what is wrong with them, and leaves out those that cannot be played
  void RecordPlaces();

  // ---- the screen ----
  void OnSizeChange(float before, float now);
  void UpdateTapAreaPosition(float seconds);
  void RefreshTimeMoving();  // from where notes appear to their line: that or the speed has changed
  float CalculateTapAreaPositionY(const Board& board) const;
  void Show(bool shown);

 private:
  LaneGameController& game_;
};

}  // namespace quorvel
