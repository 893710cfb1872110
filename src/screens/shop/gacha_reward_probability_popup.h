// The screen "gacha-chances": what a lucky draw may bring, and how often.
#pragma once
#include "content/gacha_master.h"
#include "engine/widgets/image.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

namespace quorvel {

// One reward of a draw, on the paper of its rarity: a row of the chances, a cell of the ring, a card of the
// carousel.
class GachaRewardItem : public Component {
 public:
  void SetData(const GachaRewardMaster& entry);
  Ref<Image> selected;  // the light of the ring

 private:
  Ref<Image> background, iconImage;
  Ref<Label> nameText, numText, probabilityText;
  std::vector<PicturePtr> papers;  // by GachaRarity

  FIELDS(GachaRewardItem, Component, selected, background, iconImage, nameText, numText, probabilityText,
         papers)
};

class GachaRewardProbabilityPopup : public Page {
 public:
  using Page::Show;
  void Show(GachaMaster master);

 private:
  Ref<Object> listProbabilityParent, gachaRewardProbabilityItemPrefab;

  FIELDS(GachaRewardProbabilityPopup, Page, listProbabilityParent, gachaRewardProbabilityItemPrefab)
};

}  // namespace quorvel
