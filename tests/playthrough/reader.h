// Somebody who reads notes: one arrow after the other, each only when it is nearly there, has to think which
// finger it means, and presses a little early or late. Two arrows side by side are one picture, for two
// fingers. What came too fast is given up.
#pragma once
#include <random>

#include "played_song.h"

namespace quorvel {

class Reader {
 public:
  // Seconds. Choosing among four fingers takes a novice that long; the same finger again is no choice.
  static constexpr float sight = 0.6f, choice = 0.5f, sameAgain = 0.3f, inaccuracy = 0.08f, givesUp = 0.3f;

  explicit Reader(float practice = 1, unsigned seed = 1) : practice(practice), hand_(seed) {}

  float practice;         // less with every evening: of the time that everything takes
  float leavesOut = 0;    // this part of the notes, for no reason
  bool isSecond = false;  // of two players

  void Begin() {  // a song
    lastRead_.fill(-100);
    thinksUntil_ = -100;
    lastLane_ = -1;
    presses_.clear();
  }

  void Play(LaneGameController& game, Hands& hands) {  // in each frame
    if (!game.isPlaying()) return;
    const float now = game.GetCurrentTimePlay() - game.flow.clock.NoteDelay();
    for (auto& note : game.notes.Alive())
      if (note && note->IsForHands() && note->isOpponent == isSecond && !note->ignoreTouch &&
          note->noteStartTime > lastRead_[std::size_t(note->lane)] &&
          note->noteStartTime < now + sight / practice)
        Read(*note, now);
    for (Press& press : presses_) {
      if (!press.isDown && press.from <= now) hands.Press(press.lane, press.isDown = true);
      if (press.isDown && press.until <= now) hands.Press(press.lane, false);
    }
    std::erase_if(presses_, [&](const Press& press) { return press.until <= now; });
  }

 private:
  struct Press {
    int lane;
    float from, until;
    bool isDown = false;
  };

  void Read(const BoxBase& note, float now) {
    const bool isPair = std::ranges::find(lastRead_, note.noteStartTime) != lastRead_.end();
    lastRead_[std::size_t(note.lane)] = note.noteStartTime;
    if (std::uniform_real_distribution<float>()(hand_) < leavesOut) return;
    if (!isPair)
      thinksUntil_ = std::max(thinksUntil_, now) + (note.lane == lastLane_ ? sameAgain : choice) * practice;
    lastLane_ = note.lane;
    const float from = std::max(thinksUntil_, note.noteStartTime + inaccuracy * practice * chance_(hand_));
    const float tap = 0.08f;
    if (from < note.noteStartTime + givesUp)
      presses_.push_back({note.lane, from, std::max(from + tap, note.noteStartTime + note.lengthNote)});
  }

  std::mt19937 hand_;
  std::normal_distribution<float> chance_;
  std::array<float, 4> lastRead_{};  // in each lane
  float thinksUntil_ = 0;
  int lastLane_ = -1;
  std::vector<Press> presses_;
};

}  // namespace quorvel
