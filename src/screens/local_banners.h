// Our own news in the menu: what came with the songs, and the events of the season. They need no server.
#pragma once
#include "screens/cloud_banners.h"

namespace quorvel {

// One piece of news at a time. A tap leads to what it is about.
class LocalAdsBannerItemController : public CloudAdsBannerItemController {
 public:
  using CloudAdsBannerItemController::Show;

 private:
  void Show(const CloudAdsBanner& banner) override;
  void Open(const CloudAdsBanner& banner) override;
  void MarkSeen(const CloudAdsBanner&) const override {}  // no server hears of it

  Ref<Label> descriptionTxt;

  FIELDS(LocalAdsBannerItemController, CloudAdsBannerItemController, descriptionTxt)
};

class LocalAdsBannerController : public Component {
 public:
  void LoadListBanner();

 private:
  void Created() override;
  void Enabled() override { LoadListBanner(); }  // whenever the menu is seen again

  Ref<LocalAdsBannerItemController> adsBanner;  // hides while there is no news

  FIELDS(LocalAdsBannerController, Component, adsBanner)
};

}  // namespace quorvel
