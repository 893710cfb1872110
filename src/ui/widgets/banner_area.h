// The strip at the lower edge of a screen that a banner would fill. None ever shows, so it takes its place
// once and stays as low as it can be.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/rect_transform.h"

namespace quorvel {

class BannerArea : public Component {
 public:
  static inline Ref<BannerArea> ins;          // of the screen that came last
  static inline float heightDevideWidth = 0;  // of the banner that shows; 0: there is none

  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

  using BannerDelegate = Event<>;
  BannerDelegate onSizeChanged;  // for whatever keeps clear of it

 private:
  void Created() override;
  void Frame() override;

  std::vector<Ref<RectTransform>> listReposition;  // they end where it begins
  Event<> onShowBanner, onHideBanner;
  float shownRatio = -1;

  FIELDS(BannerArea, Component, listReposition, onSizeChanged, onShowBanner, onHideBanner)
};

}  // namespace quorvel
