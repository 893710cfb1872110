#pragma once
#include <cstdint>
#include <vector>

namespace engine {

// Keeps what was freed for the next pictures: new memory for a large one costs more than decoding it.
void PrepareMemory();
// Gives back what was freed, after this frame and beside the game. All allocations wait for it, one or two
// milliseconds: for the moment in which all that was loaded is there.
void ReturnMemory();
// Frees the bytes of something large, which the system has back at once: it takes microseconds.
void GiveBack(std::vector<std::uint8_t> bytes);

}  // namespace engine
