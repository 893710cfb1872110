#include "song_in_play.h"

namespace quorvel {

REGISTER(PlainGame)

}  // namespace quorvel
