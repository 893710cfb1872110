// The time of a screen that tells something step by step. A tap anywhere brings the rest at once.
#pragma once
#include "engine/objects/routine.h"

namespace quorvel {

class Telling {
 public:
  void Begin();
  // Counted from the end of the pause before, so that all steps keep the beat of the music.
  engine::Wait Pause(float seconds);

  bool HearsTap();  // for the first one after the beginning. To be asked in each frame

 private:
  double until_ = 0;
  bool isHurried_ = false;
};

}  // namespace quorvel
