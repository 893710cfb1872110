// The shop. What it sells for coins, gems or an ad, and gives away each day, stands on shelves.
//
//   Screens::Open("shop", "gem");  // for somebody who lacks gems
#pragma once
#include "core/date_time.h"
#include "engine/widgets/scroll_view.h"
#include "screens/shop/shop_item_ui.h"
#include "screens/shop/shop_keeper.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class ShopController : public Page {
 public:
  void Show(const std::string& currency) override;

 private:
  void Created() override;
  void Started() override;

  void BuildShelf(ShopShelf shelf);
  void BuildDailyPacks();
  void OnBuy(ShopItemUI& item);
  void Claim(ShopItemUI& item);
  void WatchAd(ShopItemUI& item);
  void Thank(const ShopOffer& offer, const Goods& goods, Ref<ShopItemUI> item);
  void Refuse(const ShopOffer& offer) const;
  void ShowStates();
  Routine DailyPackTimer();

  std::vector<Ref<Object>> shelves;  // by ShopShelf
  Ref<Object> shopItemPrefab;
  Ref<ScrollView> scroll;
  Ref<Label> dailyPackTimeText;
  Ref<ShopConfirmPurchasePopup> shopConfirmPurchasePopup;
  Ref<ShopKeeper> keeper;

  std::vector<Ref<ShopItemUI>> items;
  DateTime today;  // whose offers show

  FIELDS(ShopController, Page, shelves, shopItemPrefab, scroll, dailyPackTimeText, shopConfirmPurchasePopup,
         keeper)
};

}  // namespace quorvel
