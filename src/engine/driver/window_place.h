// Where the window stands and how large it is: as the player left it the last time, and wide while something
// asks for a wide screen. All places are of the picture inside its frame; y counts down from the top of the
// desktop.
#pragma once
#include "engine/objects/shapes.h"

namespace engine {

class WindowPlace {
 public:
  struct Frame {  // what the desktop draws around the picture
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Frame&) const = default;
  };
  // Moved and made smaller by no more than its frame needs to lie inside the area.
  static Rect Inside(const Rect& area, const Frame& frame, Rect place);

  static Rect FirstOn(const Rect& area);  // 16:9 on a landscape display, and most of it
  Rect ForNewWindow();
  void Restore();  // a full screen, too
  void Follow();   // in each frame
  void Keep() const;

 private:
  void Settle();
  void Widen();
  void Return();

  Rect own_;    // the player's choice while the window is neither full nor widened
  Rect given_;  // where the desktop says that this is
  Rect wide_;   // what it was given for a wide screen
  Frame frame_;
  int settling_ = 0;  // frames in which the desktop may still put its frame around the window
  bool isWidened_ = false;
};

}  // namespace engine
