// Hands for whoever only tries a singer: every press takes the next note, whatever lane that comes on, and
// the song waits until there is one. Nobody waits through the turns of the other side.
#pragma once
#include <map>

#include "lanes/press.h"

namespace quorvel {

class BoxBase;
class LaneGameController;

class NextNote {
 public:
  explicit NextNote(LaneGameController& game) : game_(game) {}

  void Frame(float waitsAt);  // beyond the line, in the world; below 0: before it
  Ref<BoxBase> Find() const;  // that nobody has taken yet; none: it has not come

  // To a note that lies so many seconds ahead, or more.
  void BringMusicTo(const BoxBase& note, float ahead);

 private:
  std::vector<Press> Presses() const;
  void Begin(const Press& press);
  void Hold(const Press& press);
  void LetGo(const std::vector<Press>& presses);
  void PassOverTurn();

  LaneGameController& game_;
  std::map<int, Ref<BoxBase>> held_;  // by finger or key
  float sungUntil_ = 0;               // in the song
};

}  // namespace quorvel
