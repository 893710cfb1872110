/*
 * Answers a request to load at once, through the callback if there is one, and asks for an ad when
 * the app comes back from a pause.
 */
#include "ads/app_open_ads_manager.h"

namespace quorvel {

REGISTER(AppOpenAdsManager)

void AppOpenAdsManager::AppOpen_LoadAds(const std::function<void()>& onLoaded) {
  // Calling an empty std::function would throw.
  if (onLoaded) onLoaded();
}

void AppOpenAdsManager::AppPaused(bool paused) {
  if (!paused) AppOpen_ShowAdIfAvailable(true);
}

}  // namespace quorvel
