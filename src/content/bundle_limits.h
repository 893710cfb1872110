// What the templates of a downloaded song or look may use: all that shows, moves and sounds. Nothing among it
// spends, stores, opens another screen or asks the web, whoever made the bundle.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/template.h"

namespace quorvel {

TemplateLimits BundleLimits();

}  // namespace quorvel
