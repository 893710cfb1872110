#include "standing.h"

namespace engine {

REGISTER(Standing)

}  // namespace engine
