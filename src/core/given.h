// Stages, catalogues and servers store -1 for a number that they leave to the game.
#pragma once
#include <optional>

namespace quorvel {

//   const int coins = Given(song.numCoinBonusHard).value_or(GameConfig.NUM_COIN_BONUS_EACH_SONG_HARD);
template <class Number>
std::optional<Number> Given(Number stored) {
  return stored == Number(-1) ? std::nullopt : std::optional(stored);
}

}  // namespace quorvel
