// One play of one song. The menus' choice stands in LevelController; whoever starts a song makes this of it,
// and from then on nobody looks back: a preview, a queue of downloads or a battle can each have their own.
#pragma once
#include "catalogue/song.h"

namespace quorvel {

struct Play {
  SongPtr song;
  GameMode mode = GameMode::FreePlay;
  GameMode sungAs = mode;  // of a challenge: the way in which its song is sung
  Difficulty difficulty = Difficulty::normal;
  bool isSwapCharacter = false;  // the player sings the opponent's side
};

}  // namespace quorvel
