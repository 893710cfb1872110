// One steering for whatever follows a pointer, a ball or the sight of a gun: by fingers, the mouse, keys, and
// the buttons and sticks of pads. It tells what hands want. How far and how fast that is followed stays with
// each way to play:
//
//   steering.Frame();
//   if (steering.lane) x = LaneX(*steering.lane);
//   x = std::clamp(x + steering.moved.x * sensitivity, left, right);
#pragma once
#include <optional>
#include <vector>

#include "play/game_input_manager.h"

namespace quorvel {

class Steering {
 public:
  void Frame();  // once in each: what hands do in it

  std::optional<int> lane;    // what a held key, button or stick means; the latest one counts
  std::optional<int> beside;  // another one that is held, right next to it: two together mean both
  int pressed = 0;            // keys, buttons and sticks that went down in this frame
  Vec2 moved;                 // by fingers or the mouse, on the reported screen
  bool isHeld = false;        // by any of them
  float hand = 0;             // where they have come by now; it stands still for whoever rests

 private:
  void ReadLane();
  void FindBeside(const std::vector<int>& held);
  void ReadFingers();

  int latest_ = 0;  // the key that had the say in the frame before
};

}  // namespace quorvel
