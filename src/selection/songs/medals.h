// What the player has earned with a song.
#pragma once
#include "catalogue/song.h"
#include "engine/widgets/image.h"

namespace quorvel {

// The best grade at the chosen difficulty, or a pale one that was won at another. False: the song has not
// been sung to its end.
bool ShowMedal(Image& on, const Song& song);

}  // namespace quorvel
