// Ids that nothing else in the world has: "6f9619ff-8b86-4d01-b42d-00cf4fc964ff".
#pragma once
#include <string>

namespace quorvel {

// From the system's own chance, not the game's: a run that is repeated must not share its ids, and whoever
// knows the id of a backup can read it.
std::string NewUniqueId();

}  // namespace quorvel
