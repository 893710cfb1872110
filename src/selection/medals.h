// What the player has earned with a song.
#pragma once
#include "catalogue/song.h"
#include "engine/draw/picture.h"

namespace quorvel {

// The best grade at the chosen difficulty; none while the song has not been sung to its end.
PicturePtr MedalOf(const Song& song);

}  // namespace quorvel
