// The game's own namespace. It sees the engine's names, and its own come first.
#pragma once

namespace engine {}

namespace quorvel {
using namespace engine;
}
