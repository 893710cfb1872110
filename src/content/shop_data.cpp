#include "content/shop_data.h"

#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/read_number.h"

namespace quorvel {

static const DataFiles<ShopData> shops(ShopData::path);

int ShopItemData::GetPriceValue() const { return ReadNumber<int>(price).value_or(0); }

// It would be free.
std::string ShopItemData::Fault() const {
  return price.empty() || ReadNumber<int>(price) ? "" : "price: \"" + price + "\" is no whole number";
}

bool ShopData::IsEmpty() const {
  return coinPacks.empty() && characterPacks.empty() && gachaPacks.empty() && gachaPacksByCoin.empty() &&
         dailyFreeGemPacks.empty() && coinPackByAds.empty() && boostItems.empty();
}

}  // namespace quorvel
