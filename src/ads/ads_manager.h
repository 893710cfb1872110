// The ads that a player asks for: to come back to life, to open a song, to earn more coins. Nobody is shown
// one unasked.
#pragma once
#include <functional>

#include "core/quorvel.h"

namespace quorvel {

class AdsManager {
 public:
  using Then = std::function<void()>;

  // One of the three follows: it was watched to its end; there is none; the player closed it early.
  // `isHideLoading`: the overlay that covers the wait goes after a watched one, too.
  static void ShowRewardedAd(Then onWatched, Then onFailed, Then onSkip, bool isHideLoading);
  static void ShowRewardedInterstitialAd(Then onWatched, Then onFailed, Then onSkip);
  static bool IsRewardedInterstitialAdReady() { return bool(present); }

  // Between two screens nothing is shown.
  static void ShowAdsAndLoading(bool isMain, std::function<void(bool shown)> onDone, Then onClose);

  // Whoever has ads. It answers once: whether its ad was watched to the end.
  static inline std::function<void(std::function<void(bool watched)> onClosed)> present;
};

}  // namespace quorvel
