// Lanes that are tapped. Fingers, the mouse, keys and the buttons of pads all become the same kind of press,
// so that none of them can do more than the others. A way to play that is steered otherwise (play/steering.h)
// replaces GameController::HandleTouch.
#pragma once
#include <array>

#include "lanes/note_search.h"

namespace quorvel {

class TappedLanes {
 public:
  static constexpr int maxFingers = 20;

  explicit TappedLanes(LaneGameController& game) : game_(game) { fingerLanes.fill(-1); }
  void Frame();

 private:
  static bool IsFollowed(const Press& press);  // from lane to lane
  std::vector<Press> Presses() const;
  void Begin(const Press& press, bool moved);
  bool CatchLuckyItem(const Press& press);
  void PressNothing(const Press& press, bool moved);
  void Hold(const Press& press);
  bool SlidesToAnotherLane(const Press& press) const;
  void LetGo();

  LaneGameController& game_;
  NoteSearch::BoxRefs heldNotes_, taken_;   // of the frame before, and of this one
  std::array<int, maxFingers> fingerLanes;  // that each finger pressed last
  std::array<int, maxFingers> wiped_{};     // lanes that it slid into since it met a note
};

}  // namespace quorvel
