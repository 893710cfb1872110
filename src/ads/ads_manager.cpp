#include "ads/ads_manager.h"

namespace quorvel {

static void Call(const AdsManager::Then& then) {
  if (then) then();
}

void AdsManager::ShowRewardedAd(Then onWatched, Then onFailed, Then onSkip, bool /*isHideLoading*/) {
  ShowRewardedInterstitialAd(onWatched, onFailed, onSkip);
}

void AdsManager::ShowRewardedInterstitialAd(Then onWatched, Then onFailed, Then onSkip) {
  if (!present) return Call(onFailed);
  present([onWatched, onSkip](bool watched) { Call(watched ? onWatched : onSkip); });
}

void AdsManager::ShowAdsAndLoading(bool, std::function<void(bool)> onDone, Then) {
  if (onDone) onDone(false);
}

}  // namespace quorvel
