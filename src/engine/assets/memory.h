#pragma once

namespace engine {

// Lets the system hand out memory in large pages and keep what was freed for the next pictures. Touching a
// large picture for the first time otherwise costs more than decoding it.
void PrepareMemory();
// Gives back what was freed, after this frame and beside the game. All allocations wait for it, some 20 ms,
// so not while a song plays.
void ReturnMemory();

}  // namespace engine
