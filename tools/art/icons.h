// Small pictures for lists and for the health bar, taken from the drawing itself.
#pragma once
#include "part.h"
#include "rig.h"

namespace art {

// A part "icon.<name>" for each icon that the rig plans: square pictures that share one frame, so that one
// can replace another without a jump.
Sheet Icons(const Sheet& sheet, const Rig& rig);

}  // namespace art
