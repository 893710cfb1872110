// Which keys play the lanes: told below them for the first seconds of a song, where there is no touch screen.
#pragma once
#include "hud/first_hint.h"

namespace quorvel {

class KeyHints : public FirstHint {
  void Started() override;
  void Place() override;

  std::vector<Ref<Object>> caps;  // of the lanes, each with a label "Text"
  int board = 0;                  // among those that are played: the second one has the second player's keys

  float distance = 0.95f;  // from the targets, on the side where no notes come from

  FIELDS(KeyHints, FirstHint, caps, board, distance)
};

}  // namespace quorvel
