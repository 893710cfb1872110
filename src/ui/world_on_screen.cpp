#include "ui/world_on_screen.h"

namespace quorvel {

REGISTER(WorldOnScreen)

}  // namespace quorvel
