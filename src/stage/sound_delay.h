#pragma once
#include "core/values/game_config.h"

namespace quorvel {

// Whatever begins now meets the ear so many seconds later, on any output that tells its latency.
inline float SoundDelay() { return GameConfig.DELAY_TIME_PLAY_MUSIC + GameConfig.DELAY_TIME_CUSTOM_DEFAULT; }

}  // namespace quorvel
