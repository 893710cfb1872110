// One offer on a shelf of the shop, and what asks whether the player means it.
#pragma once
#include <functional>

#include "economy/shop.h"
#include "engine/widgets/image.h"
#include "ui/widgets/reveal.h"

namespace engine {
class Label;
}

namespace quorvel {

class ShopItemUI : public Component {
 public:
  void SetData(const ShopOffer& offer);
  void SetStatus(ShopOffer::State state);
  const ShopOffer& Data() const { return offer; }
  Object& Picture() const { return iconImage->Owner(); }  // from where coins fly

  void OnBuyButtonClick();
  void OnShowProbabilityButtonClick();
  std::function<void(ShopItemUI&)> OnBuyButtonClickListener, OnShowProbabilityClickListener;

 private:
  void ShowPrice();

  ShopOffer offer;
  Ref<Image> bgImage, iconImage, iconPriceImage;
  Ref<Label> titleText, amountText, priceText, claimedText;
  Ref<Object> gProbability;                                         // on draws: tells their chances
  Ref<Object> gGift;                                                // lights what costs nothing
  std::vector<Ref<Object>> listObjectsActive, listObjectsInactive;  // while it can be taken, and while not
  PicturePtr priceIconCoin, priceIconGem, priceIconAds;

  FIELDS(ShopItemUI, Component, bgImage, iconImage, iconPriceImage, titleText, amountText, priceText,
         claimedText, gProbability, gGift, listObjectsActive, listObjectsInactive, priceIconCoin,
         priceIconGem, priceIconAds)
};

// What has a price is shown once more before it is paid.
class ShopConfirmPurchasePopup : public Component {
 public:
  void Show(ShopItemUI& item, std::function<void(ShopItemUI&)> onConfirm);
  void OnClickButtonPurchase();
  void Hide();

 private:
  Ref<Reveal> view;
  Ref<Object> iconRewardContainer;
  Ref<Label> description;
  Ref<Object> iconCopy;  // of the offer
  Ref<ShopItemUI> shownItem;
  std::function<void(ShopItemUI&)> onConfirm;

  FIELDS(ShopConfirmPurchasePopup, Component, view, iconRewardContainer, description)
};

}  // namespace quorvel
