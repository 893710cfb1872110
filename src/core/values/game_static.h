// What the song lists remember beside the player's data.
#pragma once
#include "core/values/player_data.h"

namespace quorvel {

class GameStatic {
 public:
  static inline bool IsButtonBlinking = false;  // some button is: until it is done no other may

  // How older versions named songs in the keys of these modes.
  static std::string MakeKeyForTilesHopMode(Id song) { return "-2vimmer" + song; }
  static std::string MakeKeyForShottingGameMode(Id song) { return "shotting-" + song; }
  static std::string MakeKeyForCharacterTestMode(Id song, Id character) {
    return "ctest-" + character + "-" + song;
  }
  static std::string MakeKeyForTwoVimmerMode(Id song) { return song + "-2vimmer"; }

  // ---- songs that were opened ----
  static void countTotalNumberSongUnlock();
  static std::vector<std::string> getListLastSongsUnlock();
  static void setLastSongsUnlock(Id song);  // the oldest one makes room
};

}  // namespace quorvel
