/*
 * Sells one kind of boost for coins or for a rewarded ad. Show picks the boost by name and sets
 * the quantity to 1, and SetQuantity keeps the number and its price in step. Both ways end in
 * Grant, which fills the wallet and reports the purchase, and then in Finish, which tells whoever
 * opened the popup and closes it.
 */
#include "selection/songs/buy_item_store_popup.h"

#include <algorithm>

#include "ads/analytics_hub.h"
#include "core/texts/text_translator.h"
#include "economy/active_boosts.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "ui/money/buy.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(BuyItemStorePopup, OnInCrease, OnDecrease, OnBuyByCoin, OnBuyByAds)

void BuyItemStorePopup::Show(const std::string& name) {
  const auto found = std::ranges::find(boostTexts, name, [](auto& each) { return NameOf(each.boost); });
  // An unknown name closes the popup before any boost is set.
  if (found == std::end(boostTexts)) return Close();
  boost = found->boost;
  title->SetText(Translated(found->name));
  itemText->SetText(EffectOf(boost));
  itemIconLeft->picture = itemIconRight->picture = Assets::Load<Picture>(PictureOf(boost));
  SetQuantity(1);
}

void BuyItemStorePopup::SetQuantity(int to) {
  quantity = to;
  numItemTextLeft->SetText("x" + std::to_string(quantity));
  numCoinItemTextLeft->SetText(std::to_string(PriceOfBoosts(quantity).amount));
}

// ---- two ways ----

static void Grant(BoostType boost, int quantity, int price) {
  const std::string name(NameOf(boost));
  Wallet::Earn({Currency::boost, quantity, name}, "boost-store");
  AnalyticsHub::PurchaseEvents.OnBoosterBought(name, quantity, price);
  ToastTranslated("Successfully");
}

void BuyItemStorePopup::OnBuyByCoin() {
  const Money price = PriceOfBoosts(quantity);
  // Refers to the locals of this method, so Buy has to call it before it returns.
  auto give = [&] {
    Grant(boost, quantity, price.amount);
    return true;
  };
  if (Buy(price, "boost", give)) Finish();
}

// Whoever has watched it gets the boost, even if the popup has gone meanwhile.
void BuyItemStorePopup::OnBuyByAds() {
  // The boost is copied, since the popup may be gone when the ad ends. An ad gives one, whatever
  // quantity is chosen.
  ShowRewardedAd([self = Ref<BuyItemStorePopup>(this), boost = boost] {
    Grant(boost, 1, PriceOfBoosts(1).amount);
    if (self) self->Finish();
  });
}

void BuyItemStorePopup::Finish() {
  if (onBought) onBought();
  Close();
}

}  // namespace quorvel
