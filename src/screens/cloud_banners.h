// Our own promotion banners on the title screen. The server says which there are; while it is asked, and
// where nobody is, nothing shows.
#pragma once
#include "ads/cloud_ads_banner.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

// A place for banners of one kind. It shows one at a time.
class CloudAdsBannerItemController : public Component {
 public:
  void Show(CloudAdsBanners list);  // none: the place stays empty
  void ShowNext() { Turn(1); }
  void ShowPrevious() { Turn(-1); }
  void OnClick();
  void OnCopyBackupDataButtonClicked();

 protected:
  virtual void Show(const CloudAdsBanner& banner);
  virtual void Open(const CloudAdsBanner& banner);            // what it is about
  virtual void MarkSeen(const CloudAdsBanner& banner) const;  // by whoever has turned to it

  Ref<Image> icon, background;
  Ref<Label> content;

 private:
  void Turn(int by);

  std::string usualIcon;           // of banners that have none
  std::vector<Ref<Object>> turns;  // buttons that lead to the others
  Ref<Label> backupDataId;         // under which the player's progress waits for a newer version

  CloudAdsBanners banners;
  std::size_t bannerIndex = 0;

  FIELDS(CloudAdsBannerItemController, Component, icon, background, content, usualIcon, turns, backupDataId)
};

class CloudAdsBannerController : public Component {
  void Started() override { Run(Load()); }
  Routine Load();
  void ShowBanners(const CloudAdsBannerCollection& all);

  Ref<CloudAdsBannerItemController> fullScreenAdsBanner, homeAdsBanner, supportAdsBanner, forceUpdateBanner;

  FIELDS(CloudAdsBannerController, Component, fullScreenAdsBanner, homeAdsBanner, supportAdsBanner,
         forceUpdateBanner)
};

}  // namespace quorvel
