// Where the window stands and how large it is: as the player left it the last time, and wide while something
// asks for a wide screen.
#pragma once
#include "engine/objects/shapes.h"

namespace engine {

class WindowPlace {
 public:
  static Rect ForNewWindow(Vec2 picture);  // y counts down from the top of the desktop
  void Restore();                          // a full screen, too
  void Frame();
  void Keep() const;

 private:
  void Widen();
  void Return();

  Rect own_;   // the player's choice while the window is neither full nor widened
  Rect wide_;  // what it was given for a wide screen
  bool isWidened_ = false;
};

}  // namespace engine
