#include "song_on_stage.h"

namespace quorvel {

REGISTER(TestPlay)
REGISTER(Dancer)

}  // namespace quorvel
