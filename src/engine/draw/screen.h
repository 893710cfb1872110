// The screen that the game is told of. Its size never depends on the window, which only shows it scaled:
// 1080 wide in portrait and 1920 high, or more in a tall window; in landscape 1080 high and as wide as the
// window's shape asks.
#pragma once
#include "engine/objects/event.h"
#include "engine/objects/shapes.h"

namespace engine {

enum class Orientation { portrait, landscape };

class Screen {
 public:
  static Screen& The();

  Vec2 Size() const { return size_; }
  Orientation GetOrientation() const { return orientation_; }
  void SetOrientation(Orientation orientation);
  // From now on it lies as the window does. 4:3 is wide, too.
  void FollowWindow();
  bool AsksForWide() const { return !follows_ && orientation_ == Orientation::landscape; }
  void SetWindow(Vec2 pixels);        // the driver tells the window's size
  Vec2 FromWindow(Vec2 point) const;  // window points count from the top left
  Rect InWindow() const;              // where the picture stands in the window; the rest stays dark
  Event<> resized;                    // only when the reported size changes

 private:
  void Update();
  Vec2 window_{1080, 1920}, size_{1080, 1920};
  Orientation orientation_ = Orientation::portrait;
  bool follows_ = false;
};

}  // namespace engine
