// The songs in which the player has fought a battle.
#pragma once
#include <string>
#include <vector>

#include "core/values/kept_values.h"

namespace quorvel {

struct PlayedSongsStore {
  static std::vector<std::string> GetPlayedSongs();  // the first is empty: so they stand in players' files
  static void AddPlayedSong(Id song);
};

}  // namespace quorvel
