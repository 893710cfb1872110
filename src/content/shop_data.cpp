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
std::string ShopItemData::Fault() const {
  const auto number = price.empty() ? 0 : ReadNumber<int>(price);
  if (!number) return "price: \"" + price + "\" is no whole number";
  if (*number < 0) return "price: " + price + " is less than nothing";
  return GetAmount() < 0 || maxClaimCount < 0 ? "nobody can have less than none of it" : "";
}

bool ShopData::IsEmpty() const {
  return coinPacks.empty() && characterPacks.empty() && gachaPacks.empty() && gachaPacksByCoin.empty() &&
         dailyFreeGemPacks.empty() && coinPackByAds.empty() && boostItems.empty();
}

}  // namespace quorvel
