// An ad that the player has asked for, from any screen. Whoever can be shown none is told so, and so is
// whoever gets nothing, since it was closed early or broke off.
#pragma once
#include <functional>

namespace quorvel {

// One of the two follows.
void ShowRewardedAd(std::function<void()> onWatched, std::function<void()> otherwise = {});
void TellOfSkippedAd();

}  // namespace quorvel
