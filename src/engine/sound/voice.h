// One source as the mixer plays it.
#pragma once
#include <cstdint>
#include <limits>

#include "engine/media/clip.h"

namespace engine {

// A voice runs through its clip on a straight line: `from` at the moment `start`, then `pitch` frames for
// each frame that is mixed. Loops bend the line only where samples are read. So whoever knows the moment
// knows the sample, and voices that were started together stay together. All positions are counted in frames.
struct Voice {
  static constexpr std::int64_t never = std::numeric_limits<std::int64_t>::max();

  std::uint32_t source = 0;  // whose voice it is
  std::uint32_t run = 0;     // counts the source's starts and jumps
  ClipPtr clip;
  std::int64_t start = 0, from = 0;
  std::int64_t delay = 0;    // of what is heard behind the position; 0 begins with the next block
  std::int64_t end = never;  // counted on, without the laps of a loop
  std::int64_t loopFrom = 0, loopTo = 0;  // no loop when they are equal
  double pitch = 1;
  float volume = 1;

  // What the mixer notes down from block to block.
  std::int64_t late = 0;  // of an undelayed voice: its first sample waited for the block
  double at = 0;          // the line's position after the last block
  float gain = 0;

  double Position(std::int64_t moment) const {
    return double(from - delay) + double(moment - start - late) * pitch;
  }
  double Folded(double position) const;  // into the clip, through the loop

  void Expect(std::int64_t moment) const;  // on the main thread: lets the clip get ready
  void Begin(std::int64_t moment);
  bool GoOn(const Voice& before, std::int64_t moment, int blend);  // false: it had to jump
  // The first `blend` frames lead from what was heard before to what is wanted now: nothing clicks.
  void Mix(float* stereo, int frames, int blend, std::int64_t moment);
  void FadeOut(float* stereo, int blend) const;

 private:
  float Fading(double position) const;
  void Add(float* stereo, int frames, double position, double step, float gain, float gainAfter) const;
  void AddRun(float* stereo, int frames, double spot, double step, float gain, float gainStep) const;
};

}  // namespace engine
