#include "play/song_screen.h"

namespace quorvel {

REGISTER(SongScreen)

}  // namespace quorvel
