// What musicians need of a score. As long as it stays the same, nobody has to sing the song again, whatever
// else its author changes.
#pragma once
#include <string>

#include "score.h"

namespace sound {

// All that `Perform` hears of the score, and where the chorus is.
std::string SheetText(const Score& score);

}  // namespace sound
