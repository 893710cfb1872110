/*
 * Registers the shop's data with the rules that its offers must meet, and reads their prices. A
 * rule answers with what is wrong, or with an empty text when it has no complaint.
 */
#include "content/shop_data.h"

#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/read_number.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

static const DataFiles<ShopData> shops(ShopData::path);
// Claims are counted by productId, so two offers sharing one would share their count.
static const UniqueName offers(&ShopItemData::Class, "productId");

static const DataRule<ShopItemData> titles([](const ShopItemData& offer) {
  return offer.title.empty() ? "title: nobody knows what it is" : std::string();
});
static const DataRule<ShopData> amounts([](const ShopData& shop) -> std::string {
  // The two shelves of gacha packs are not checked for an amount.
  const std::pair<const char*, const std::vector<ShopItemData>*> shelves[] = {
      {"coinPacks", &shop.coinPacks},
      {"characterPacks", &shop.characterPacks},
      {"dailyFreeGemPacks", &shop.dailyFreeGemPacks},
      {"coinPackByAds", &shop.coinPackByAds},
      {"boostItems", &shop.boostItems}};
  // Only the first bad offer is named, such as characterPacks[2]. Where there is a reward its num
  // counts, so an amount of 50 does not help a reward with num 0.
  for (auto& [name, offers] : shelves)
    for (std::size_t i = 0; i < offers->size(); ++i)
      if ((*offers)[i].GetAmount() < 1)
        return std::string(name) + "[" + std::to_string(i) +
               "]: it needs an amount, or a reward with an id and its num: nobody gets anything";
  return "";
});

// A price that is missing or cannot be read counts as 0 here; Fault tells the two apart.
int ShopItemData::GetPriceValue() const { return ReadNumber<int>(price).value_or(0); }

// It would be free, or take the money and give nothing.
std::string ShopItemData::Fault() const {
  const auto number = price.empty() ? 0 : ReadNumber<int>(price);
  if (!number) return "price: \"" + price + "\" is no whole number";
  if (*number < 0) return "price: " + price + " is less than nothing";
  // An amount of 0 passes here, and a maxClaimCount of 0 means no limit.
  return GetAmount() < 0 || maxClaimCount < 0 ? "nobody can have less than none of it" : "";
}

bool ShopData::IsEmpty() const {
  return coinPacks.empty() && characterPacks.empty() && gachaPacks.empty() && gachaPacksByCoin.empty() &&
         dailyFreeGemPacks.empty() && coinPackByAds.empty() && boostItems.empty();
}

}  // namespace quorvel
