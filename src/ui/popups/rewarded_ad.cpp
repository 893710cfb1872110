/*
 * Requests a rewarded ad and wraps the caller's fallback in two callbacks, one for a skipped ad
 * and one for none available, which differ in the toast shown first.
 */
#include "ui/popups/rewarded_ad.h"

#include "ads/ads_manager.h"
#include "core/texts/text_translator.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

void TellOfSkippedAd() { ToastTranslated("This ad is skipped"); }

void ShowRewardedAd(std::function<void()> onWatched, std::function<void()> otherwise) {
  // Both lambdas hold their own copy of the fallback, which may be empty and is tested before the
  // call.
  auto skip = [otherwise] {
    TellOfSkippedAd();
    if (otherwise) otherwise();
  };
  auto apologise = [otherwise] {
    ToastManager::Instance().showToast(TextTranslator::GetCurrentLanguageText(
        "text_3001", "No ads or network is not available, please try again later"));
    if (otherwise) otherwise();
  };
  AdsManager::Instance().ShowRewardedAd(std::move(onWatched), apologise, skip, true);
}

}  // namespace quorvel
