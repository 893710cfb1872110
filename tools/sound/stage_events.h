// What a score can make happen on the stage, in the names and values that the game knows.
#pragma once
#include "score.h"
#include "words.h"

namespace sound {

// `words` are what follows the place in a line such as "at 3.1 shake .5 .1"; lengths in beats become seconds.
StageEvent ReadStageEvent(const Words& words, int bpm);

}  // namespace sound
