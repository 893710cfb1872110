// Head icons for the health bar and for lists, taken from the figure itself.
#pragma once
#include "part.h"
#include "rig.h"

namespace art {

// A part "icon.<name>" for each icon that the rig plans: square pictures that share one frame, so that one
// can replace another without a jump.
Sheet Icons(const Sheet& sheet, const Rig& rig);

}  // namespace art
