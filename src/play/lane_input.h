// What hands do, as a song takes it. A way to play that reads them otherwise gives its game an input of its
// own:
//
//   hits.input = std::make_unique<SteeringInput>(*this);
#pragma once
#include <array>

#include "engine/input/input.h"
#include "play/hits.h"

namespace quorvel {

class LaneInput {
 public:
  virtual ~LaneInput() = default;
  virtual void Frame() = 0;  // once in each frame of play
};

// Lanes that are tapped. Fingers, the mouse, keys and the buttons of pads all become the same kind of press,
// so that none of them can do more than the others.
class TappedLanes : public LaneInput {
 public:
  static constexpr int maxFingers = 20;

  explicit TappedLanes(GameController& game) : game_(game) { fingerLanes.fill(-1); }
  void Frame() override;

 private:
  static constexpr int noFinger = -1;
  struct Press {
    int id;  // of the finger; keys and buttons have none
    Phase phase;
    Vec2 at;  // in the world
    int lane;
  };
  static bool IsFinger(const Press& press) { return press.id >= 0 && press.id < maxFingers; }
  std::vector<Press> Presses() const;
  Hits::BoxRefs NotesUnder(const Press& press, bool longOnly, bool forEnd) const;
  void Begin(const Press& press, bool moved);
  void Hold(const Press& press);
  void End(const Press& press);
  bool SlidesToAnotherLane(const Press& press) const;
  void LetGo();

  GameController& game_;
  Hits::BoxRefs heldNotes_, taken_;         // of the frame before, and of this one
  std::array<int, maxFingers> fingerLanes;  // that each finger pressed last
};

}  // namespace quorvel
