/*
 * Fills the banner of one place from listBanner. Find runs at the start and again with each
 * onListBanner, until SetData has run once; from then on dataSet keeps the content as it is. A tap
 * opens the link and is counted under the id of the place.
 */
#include "ui/popups/banner_ads.h"

#include <algorithm>

#include "ads/ads_manager.h"
#include "ads/analytics_hub.h"
#include "core/texts/text_utils.h"
#include "core/values/application.h"
#include "core/values/game_config.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/widgets/late_picture.h"
#include "online/client/hit_counter.h"

namespace quorvel {

REGISTER(BannerAds, OnClick, Close)

void BannerAds::Started() {
  onListBanner.Add(*this, [this] { Find(); });
  Find();
}

// One that was made for this very game, one for the week that was sung, or one for all games.
static const BannerData* BannerFor(const std::string& place) {
  const std::string game = std::string(Application::identifier) + ".Android",
                    week = TextUtils::ToLower(place);
  auto find = [](auto isMeant) {
    const auto banner = std::ranges::find_if(listBanner, isMeant);
    return banner == listBanner.end() ? nullptr : &*banner;
  };
  if (auto own = find([&](auto& each) { return each.gameId == game && each.adsId == place; })) return own;
  auto isOfWeek = [&](auto& each) {  // the player's own music has none
    // Case does not matter here: the place "result-lantern quay" matches the week "Lantern Quay".
    return !each.week.empty() && TextUtils::ToLower("result-" + each.week) == week;
  };
  if (auto of = find(isOfWeek)) return of;
  return find([&](auto& each) { return each.gameId == "Android" && each.adsId == place; });
}

void BannerAds::Find() {
  if (dataSet || !isLoadFromServer) return;
  const BannerData* banner = BannerFor(id);
  // fullscreenShown is no field of this component, so it also holds back another "home-fullscreen"
  // after the first. Other places are not limited.
  const bool mayShow = id != "home-fullscreen" || !fullscreenShown;
  // Also hides the place when nothing was found; a later list can still bring it back, as dataSet
  // is still false.
  gShow->SetActive(banner && mayShow);
  if (!banner || !mayShow) return;
  if (id == "home-fullscreen") fullscreenShown = true;
  SetData(*banner);
}

void BannerAds::SetData(const BannerData& data) {
  dataSet = true;
  url = data.url;
  text->SetText(data.text);
  LatePicture::Show(*image, data.imageUrl);
  LatePicture::Show(*imageBg, data.bgUrl);
}

void BannerAds::OnClick() {
  OpenLink(url);
  AnalyticsHub::BannerClickEvents.OnBannerClicked(id);
  HitCounter::Count(id);
}

// A smaller one may follow.
void BannerAds::Close() {
  if (fullscreenShown) AdsManager::Instance().showBannerView(false);
}

}  // namespace quorvel
