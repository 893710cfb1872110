// Decides which notes of a chart come to the play field: those that nobody could tell apart, or that stand in
// another one's way, are left out.
#pragma once
#include <array>
#include <map>

#include "charts/lanes.h"
#include "charts/note.h"

namespace quorvel {

class NoteFilter {
 public:
  static constexpr float longAgo = -10;  // seconds; before every song

  float minTimeBetweenTwoNote = -1, minTimeBetweenTwoSpecialNote = -1;  // of this difficulty

  struct Lane {
    float start = longAgo, length = 0;
    bool isTaken = false;  // a note for hands came here

    float End() const { return start + length; }
  };
  std::array<Lane, Lanes::count> lanes;  // the last note for hands in each
  float lastPlayerNoteTime = longAgo, lastPlayerNoteEndTime = longAgo;
  std::map<std::string, float> lastSpecialNoteTimes;  // by tag; special notes have looks of their own

  bool Passes(const BoxBaseData& note, bool isSpecial, bool isForHands) const;
  void Remember(const BoxBaseData& note, bool isSpecial);  // one for hands that was placed
  bool IsFarFromPlayers(const BoxBaseData& note) const;    // an opponent's that does not distract
  void Reset();

 private:
  bool IsTooClose(const BoxBaseData& note) const;
};

}  // namespace quorvel
