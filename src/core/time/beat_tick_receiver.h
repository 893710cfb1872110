// Whatever moves with the music.
#pragma once

namespace quorvel {

// A component that does something on each beat.
class BeatTickReceiver {
 public:
  virtual ~BeatTickReceiver() = default;
  virtual void Tick(int bpm) = 0;
};

}  // namespace quorvel
