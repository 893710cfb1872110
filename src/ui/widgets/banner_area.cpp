/*
 * Fits the strip and the listed rectangles to the banner's height whenever the shared ratio
 * changes, then tells listeners.
 */
#include "ui/widgets/banner_area.h"

#include "engine/widgets/canvas.h"

namespace quorvel {

REGISTER(BannerArea, Show, Hide)

void BannerArea::Created() {
  ins = this;
  Owner().SetSiblingIndex(int(Owner().Parent()->Children().size()) - 1);  // above the others
}

// Its upper edge stays.
static void SetLowerEdge(RectTransform& rect, float to) {
  Vec3& position = rect.Owner().position;
  // Pivot 0.5, y 50 and height 100 put the lower edge at 0; raising it to 20 gives y 60 and height
  // 80, with the top still at 100.
  const float by = to - (position.y - rect.pivot.y * rect.sizeDelta.y);
  position.y += by * (1 - rect.pivot.y);
  rect.sizeDelta.y -= by;
}

void BannerArea::Frame() {
  // shownRatio starts at -1, so the first frame passes even without a banner.
  if (std::exchange(shownRatio, heightDevideWidth) == heightDevideWidth) return;
  constexpr int margin = 10;
  const float height = float(int(Owner().InParents<Canvas>()->Size().x * heightDevideWidth) + margin);
  const auto strip = Owner().Get<RectTransform>();
  strip->SetSize({strip->Size().x, height - Owner().position.y});
  for (auto& above : listReposition)
    if (above) SetLowerEdge(*above, height);
  onSizeChanged();
  heightDevideWidth > 0 ? onShowBanner() : onHideBanner();
}

}  // namespace quorvel
