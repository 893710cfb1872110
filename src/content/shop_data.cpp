#include "content/shop_data.h"

#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/read_number.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

static const DataFiles<ShopData> shops(ShopData::path);
static const UniqueName offers(&ShopItemData::Class, "productId");

int ShopItemData::GetPriceValue() const { return ReadNumber<int>(price).value_or(0); }

// It would be free, or take the money and give nothing.
std::string ShopItemData::FaultOfPrice() const {
  const auto number = price.empty() ? 0 : ReadNumber<int>(price);
  if (!number) return "price: \"" + price + "\" is no whole number";
  if (*number < 0) return "price: " + price + " is less than nothing";
  return maxClaimCount < 0 ? "maxClaimCount: nobody can have less than none of it" : "";
}

std::string ShopItemData::Fault() const {
  const std::string fault = FaultOfPrice();
  if (!fault.empty() || GetAmount() > 0) return fault;
  return "it needs an amount, or a reward with an id and its num: nobody gets anything";
}

// What one gets is up to chance.
std::string ShopItemGachaData::Fault() const {
  return gachaMaster.listRewards.empty() ? "gachaMaster: there is nothing to win" : FaultOfPrice();
}

bool ShopData::IsEmpty() const {
  return coinPacks.empty() && characterPacks.empty() && gachaPacks.empty() && gachaPacksByCoin.empty() &&
         dailyFreeGemPacks.empty() && coinPackByAds.empty() && boostItems.empty();
}

}  // namespace quorvel
