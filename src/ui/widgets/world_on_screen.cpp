#include "ui/widgets/world_on_screen.h"

namespace quorvel {

REGISTER(WorldOnScreen)

}  // namespace quorvel
