// The screen "boost-store": as many boosts of a kind as the player wants for coins, or one for an ad.
#pragma once
#include <algorithm>
#include <functional>

#include "core/values/player_data.h"
#include "ui/scenes/screens.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class BuyItemStorePopup : public Page {
 public:
  void Show(const std::string& boost) override;
  void OnInCrease() { SetQuantity(quantity + 1); }
  void OnDecrease() { SetQuantity(std::max(1, quantity - 1)); }
  void OnBuyByCoin();
  void OnBuyByAds();

  std::function<void()> onBought;

 private:
  void SetQuantity(int to);
  void Finish();

  Ref<Label> title, itemText;
  Ref<Image> itemIconLeft, itemIconRight;  // what coins buy, and what an ad gives
  Ref<Label> numItemTextLeft, numCoinItemTextLeft;

  BoostType boost{};
  int quantity = 1;

  FIELDS(BuyItemStorePopup, Page, title, itemText, itemIconLeft, itemIconRight, numItemTextLeft,
         numCoinItemTextLeft)
};

}  // namespace quorvel
