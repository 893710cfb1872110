/*
 * Draws one shop offer as a card, and asks for confirmation before a purchase. A card decides
 * nothing itself: its buttons call listeners that the owner sets. The confirmation popup shows a
 * copy of the tapped card, whose listeners lead back to the popup, and calls the given function
 * with the real card once the player agrees.
 */
#include "screens/shop/shop_item_ui.h"

#include "core/format.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/late_picture.h"
#include "ui/widgets/focus.h"

namespace quorvel {

REGISTER(ShopItemUI, OnBuyButtonClick, OnShowProbabilityButtonClick)
REGISTER(ShopConfirmPurchasePopup, OnClickButtonPurchase, Hide)

// ---- an offer ----

static bool IsDraw(const ShopOffer& offer) {
  return offer.shelf == ShopShelf::gachas || offer.shelf == ShopShelf::gachasByCoin;
}

void ShopItemUI::SetData(const ShopOffer& shown) {
  offer = shown;
  const ShopItemGachaData& item = offer.item;
  // Without a background of its own, the item keeps the one of the prefab.
  if (item.bgImage) bgImage->picture = item.bgImage.Picture();
  LatePicture::Show(*iconImage, item.GetIcon().name);
  titleText->SetText(Translated(item.title));
  const int amount = item.GetAmount();
  amountText->SetText(amount > 1 ? "x" + std::to_string(amount) : "");
  gProbability->SetActive(IsDraw(offer));
  ShowPrice();
  SetStatus(offer.GetState());
}

void ShopItemUI::ShowPrice() {
  // An offer for an ad gets an empty price and is not free either: it shows the ad icon and "Ad".
  // An amount of 0 without an ad shows the gift and "Free".
  const Money price = offer.TakesAd() ? Money{} : offer.Price();
  const bool isFree = !offer.TakesAd() && price.amount == 0;
  gGift->SetActive(isFree);
  Owner().Get<FirstChoice>()->SetOn(!offer.TakesAd());
  iconPriceImage->Owner().SetActive(!isFree);
  // Any currency but gems gets the coin icon.
  iconPriceImage->picture = offer.TakesAd()                   ? priceIconAds
                            : price.currency == Currency::gem ? priceIconGem
                                                              : priceIconCoin;
  priceText->SetText(offer.TakesAd() ? Translated("Ad")
                     : isFree        ? Translated("Free")
                                     : std::to_string(price.amount));
}

void ShopItemUI::SetStatus(ShopOffer::State state) {
  for (auto& each : listObjectsActive) each->SetActive(state == ShopOffer::State::open);
  for (auto& each : listObjectsInactive) each->SetActive(state != ShopOffer::State::open);
  // Sold out and owned both read "Yours"; only an offer taken today promises another day.
  claimedText->SetText(Translated(state == ShopOffer::State::takenToday ? "Back tomorrow" : "Yours"));
}

void ShopItemUI::OnBuyButtonClick() {
  // A card without a listener ignores the tap.
  if (OnBuyButtonClickListener) OnBuyButtonClickListener(*this);
}
void ShopItemUI::OnShowProbabilityButtonClick() {
  if (OnShowProbabilityClickListener) OnShowProbabilityClickListener(*this);
}

// ---- the question ----

void ShopConfirmPurchasePopup::Show(ShopItemUI& item, std::function<void(ShopItemUI&)> confirm) {
  shownItem = item;
  onConfirm = std::move(confirm);
  // One copy at a time: that of the last question goes before the new one is made.
  if (iconCopy) iconCopy->Destroy();
  iconCopy = Object::Copy(item.Owner(), iconRewardContainer.Get());
  iconCopy->position = {};
  iconCopy->Get<FirstChoice>()->SetOn(false);  // the answer below it is
  ShopItemUI& copy = *iconCopy->Get<ShopItemUI>();
  // Tapping the card in the question counts as a yes, while its button for the chances is passed
  // on to the real card.
  copy.OnBuyButtonClickListener = [this](auto&) { OnClickButtonPurchase(); };
  copy.OnShowProbabilityClickListener = [this](auto&) {
    if (shownItem) shownItem->OnShowProbabilityButtonClick();
  };
  const ShopItemData& told = item.Data().item;
  // Without a description, the title of the reward stands in.
  description->SetText(Translated(told.description.empty() ? told.reward.title : told.description));
  view->Show();
}

void ShopConfirmPurchasePopup::OnClickButtonPurchase() {
  // Presses that arrive while the question is not shown are dropped, so they cannot confirm
  // anything.
  if (!view->IsShown()) return;
  // Hides before confirming, since the purchase may open a screen or popup of its own.
  Hide();
  // The real card may have gone while the question was open, for example when the daily packs were
  // rebuilt; then nothing is bought.
  if (shownItem) onConfirm(*shownItem);
}

void ShopConfirmPurchasePopup::Hide() {
  if (view->IsShown()) view->Hide();
}

}  // namespace quorvel
