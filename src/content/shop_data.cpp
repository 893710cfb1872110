#include "content/shop_data.h"

#include "content/data_asset.h"
#include "core/read_number.h"

namespace quorvel {

static const Assets::Loader shops(typeid(ShopData), ReadDataAsset<ShopData>);

int ShopItemData::GetPriceValue() const { return ReadNumber<int>(price).value_or(0); }

bool ShopData::IsEmpty() const {
  return coinPacks.empty() && characterPacks.empty() && gachaPacks.empty() && gachaPacksByCoin.empty() &&
         dailyFreeGemPacks.empty() && coinPackByAds.empty() && boostItems.empty();
}

}  // namespace quorvel
