// The ads that a player asks for: to come back to life, to open a song, to earn more coins. Nobody is shown
// one unasked.
#pragma once
#include <functional>

#include "core/quorvel.h"

namespace quorvel {

class AdsManager {
 public:
  using Then = std::function<void()>;

  // The player has consented, where that is needed: from now on ads may be loaded.
  static void Init() { isInitialised = true; }
  static inline bool isInitialised = false;

  // One of the three follows, once: it was watched to its end; there is none, which is said at once; the
  // player closed it early. The overlay that covers the screen meanwhile goes with it. After a watched one it
  // stays without `isHideLoading`, and whoever asked ends it.
  static void ShowRewardedAd(Then onWatched, Then onFailed, Then onSkip, bool isHideLoading);
  static void ShowRewardedInterstitialAd(Then onWatched, Then onFailed, Then onSkip);
  static bool IsRewardedInterstitialAdReady() { return present && open_ == nothing; }  // one at a time

  // Between two screens nothing is shown.
  static void ShowAdsAndLoading(bool isMain, std::function<void(bool shown)> onDone, Then onClose);

  // Whoever has ads. It answers once: whether its ad was watched to the end.
  static inline std::function<void(std::function<void(bool watched)> onClosed)> present;
  static inline std::function<void(bool on)> coverScreen = [](bool) {};

 private:
  static constexpr int nothing = 0;
  static inline int requests_ = 0, open_ = nothing;
};

}  // namespace quorvel
