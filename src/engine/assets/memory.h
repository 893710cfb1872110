#pragma once

namespace engine {

// Lets the system hand out memory in large pages and keep what was freed for the next pictures. Touching a
// large picture for the first time otherwise costs more than decoding it.
void PrepareMemory();
void ReturnMemory();  // gives back what was freed, once it will not be needed for a while

}  // namespace engine
