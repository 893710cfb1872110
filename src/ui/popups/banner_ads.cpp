#include "ui/popups/banner_ads.h"

#include "ads/analytics_hub.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(BannerAds, OnClick)

void BannerAds::SetData(const BannerData& data) {
  url = data.url;
  text->SetText(data.text);
  LatePicture::Show(*image, data.imageUrl);
  LatePicture::Show(*imageBg, data.bgUrl);
}

void BannerAds::OnClick() {
  AnalyticsHub::BannerClickEvents.OnBannerClicked(id);
  OpenLink(url);
}

}  // namespace quorvel
