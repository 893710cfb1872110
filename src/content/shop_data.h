// What the shop sells and gives away. A catalogue of songs may bring a newer list along.
#pragma once
#include "content/gacha_master.h"

namespace quorvel {

ENUM(PriceType, Coin, Gem, Ads)

struct ShopItemData : Record {
  std::string productId;  // under which it is counted
  std::string title, description;
  Icon bgImage, iconImage;
  int itemType = 0;
  int amount = 0;         // coins or gems, where there is no reward
  std::string price;      // of boosts that say none: as much as anywhere else
  int maxClaimCount = 0;  // so often in all; 0: without limit
  RewardData reward;      // has an id where there is one
  PriceType priceType{};  // of boosts

  bool HasReward() const { return !reward.id.empty(); }
  int GetPriceValue() const;
  std::string Fault() const;
  int GetAmount() const { return HasReward() ? reward.num : amount; }
  const Icon& GetIcon() const { return iconImage || !HasReward() ? iconImage : reward.icon; }

  FIELDS(ShopItemData, Record, productId, title, description, bgImage, iconImage, itemType, amount, price,
         maxClaimCount, reward, priceType)
};

struct ShopItemGachaData : ShopItemData {
  GachaMaster gachaMaster;
  FIELDS(ShopItemGachaData, ShopItemData, gachaMaster)
};

struct ShopData : Asset, Record {
  static constexpr const char* path = "shop/ShopData";

  std::vector<ShopItemData> coinPacks, characterPacks;          // for gems
  std::vector<ShopItemGachaData> gachaPacks, gachaPacksByCoin;  // one draw for gems, or for coins
  std::vector<ShopItemData> dailyFreeGemPacks, coinPackByAds, boostItems;

  bool IsEmpty() const;

  FIELDS(ShopData, Record, coinPacks, characterPacks, gachaPacks, gachaPacksByCoin, dailyFreeGemPacks,
         coinPackByAds, boostItems)
};

}  // namespace quorvel
