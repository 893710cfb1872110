#include "ads/ads_manager.h"

#include "ads/analytics.h"
#include "core/debug_log.h"

namespace quorvel {

static void Call(const AdsManager::Then& then) {
  if (then) then();
}

void AdsManager::ShowRewardedAd(Then onWatched, Then onFailed, Then onSkip, bool isHideLoading) {
  if (!IsRewardedInterstitialAdReady()) {
    Analytics::SendDesignEvent("Ads:FailedShow:RewardedVideo", 1);
    DebugLog::Log("No RewardedVideo available");
    return Call(onFailed);
  }
  const int number = ++requests_;
  open_ = number;
  coverScreen(true);
  present([=](bool watched) {
    if (open_ != number) return;  // it has been answered before
    open_ = nothing;
    Call(watched ? onWatched : onSkip);
    if (!watched || isHideLoading) coverScreen(false);
  });
}

void AdsManager::ShowRewardedInterstitialAd(Then onWatched, Then onFailed, Then onSkip) {
  ShowRewardedAd(std::move(onWatched), std::move(onFailed), std::move(onSkip), false);
}

void AdsManager::ShowAdsAndLoading(bool, std::function<void(bool)> onDone, Then) {
  if (onDone) onDone(false);
}

}  // namespace quorvel
