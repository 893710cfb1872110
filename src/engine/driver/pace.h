// When to begin a frame. Whoever waits for the display inside the call that shows a picture hears of no press
// meanwhile. So the wait comes first, and the picture is ready just before the display takes it.
// Times are seconds of any clock that never goes back.
#pragma once

namespace engine {

class Pace {
 public:
  // Frames should last `length`. The display takes `refresh` pictures a second; 0: nobody knows.
  double NextBegin(double length, int refresh);
  // The picture of the frame that began then was drawn, and the display took it.
  void Shown(double began, double drawn, double taken);

 private:
  static constexpr double leastSpare = 0.0008;

  double began_ = 0, next_ = 0;  // the last frame; when the display takes its next picture
  double length_ = 0, period_ = 0;
  double work_ = 0;  // how long a frame takes until it is drawn
  double held_ = 0;  // how long the display then keeps us waiting
  double spare_ = leastSpare;
  double card_ = 0;  // how long a slow card goes on drawing inside the call that shows the picture
  int missedInARow_ = 0;
};

}  // namespace engine
