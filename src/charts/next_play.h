// What the charts have to know of the play that they are prepared for.
#pragma once
#include <functional>
#include <optional>

#include "core/modes.h"

namespace quorvel {

struct NextPlay {
  GameMode mode = GameMode::FreePlay;
  Difficulty difficulty = Difficulty::normal;
  bool isSwapCharacter = false;  // the player sings the opponent's side

  bool IsEasyOrNormal() const { return difficulty == Difficulty::easy || difficulty == Difficulty::normal; }
};

// None before the player has one. A test may choose for itself.
std::optional<NextPlay> PlayOfLevelController();
inline std::function<std::optional<NextPlay>()> ChosenPlay = PlayOfLevelController;

}  // namespace quorvel
