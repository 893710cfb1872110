// An ad that the player has asked for, from any screen. Whoever can be shown none is told so.
#pragma once
#include <functional>

namespace quorvel {

// One of the two follows.
void ShowRewardedAd(std::function<void()> onWatched, std::function<void()> otherwise = {});

}  // namespace quorvel
