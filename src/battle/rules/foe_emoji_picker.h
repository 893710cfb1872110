// What a bot says to how a battle goes: now and then, and never twice in a row.
#pragma once
#include <array>
#include <string>

namespace quorvel {

struct EmojiSituation {
  int noteRun = 0;          // notes of the player's, one after the other
  float healthRate = 0.5f;  // the player's share of the bar
};

class FoeEmojiPicker {
 public:
  FoeEmojiPicker();
  std::string Pick(const EmojiSituation& situation);  // the name of a picture; empty: it says nothing

 private:
  std::array<int, 4> triggerCounts;  // so long a run moves each mood to speak
  int cooldown = 0;
};

}  // namespace quorvel
