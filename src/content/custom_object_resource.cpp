#include "content/custom_object_resource.h"

#include <algorithm>

#include "content/data_asset.h"
#include "content/resource_loaders.h"
#include "core/player_data.h"
#include "core/text_utils.h"

namespace quorvel {

static const Assets::Loader collections(typeid(BaseCustomObjectCollection),
                                        ReadDataAsset<BaseCustomObjectCollection>);

const CustomObjectResource* BaseCustomObjectCollection::Find(const std::string& id) const {
  auto found = std::ranges::find(collection, TextUtils::ToLower(id),
                                 [](auto& look) { return TextUtils::ToLower(look.id); });
  return found == collection.end() ? nullptr : &*found;
}

std::vector<const CustomObjectResource*> BaseCustomObjectCollection::GetAdUnlockableLocked(
    const std::string& prefix) const {
  std::vector<const CustomObjectResource*> locked;
  for (auto& look : collection)
    if (look.canUnlockByAds && look.id.find("default-") == look.id.npos &&
        !PlayerData::IsCharacterUnlocked(prefix, look.id))
      locked.push_back(&look);
  return locked;
}

static Answer<Ref<Object>> LoadTemplate(CustomObjectResource look) {
  if (look.id.empty()) co_return nullptr;  // nothing was chosen
  ResourcesFolderLoader loader(look.prefabFolder + "/" + look.id);
  co_return co_await loader.Load<Object>();
}

Answer<Ref<Object>> CustomObjectResource::Load() const { return LoadTemplate(*this); }

// ==== what they cost ====

// Below 1 there is no highest price.
static int Price(int price, int highest) { return highest >= 1 ? std::min(price, highest) : price; }

static int CoinPrice(int place) {
  return Price(GameConfig.NUM_COIN_UNLOCK_CHARACTER_DEFAULT +
                   place / 3 * GameConfig.NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK,
               GameConfig.MAX_COIN_NEED_TO_UNLOCK_CHARACTER);
}

static int GemPrice(int place) {
  const int usualHighest = 100;
  const int highest = GameConfig.MAX_GEM_NEED_TO_UNLOCK_CHARACTER;
  return Price(GameConfig.NUM_GEM_UNLOCK_CHARACTER_DEFAULT +
                   place * GameConfig.NUM_GEM_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK / 3,
               highest >= 1 ? highest : usualHighest);
}

static void AssignUnlockType(CustomObjectResource& look, int place) {
  if (!look.canUnlockByAds) look.unlockType = UnlockType::BY_EVENT;
  if (look.unlockType != UnlockType::NONE) return;
  const UnlockType turns[] = {UnlockType::BY_GEM, UnlockType::BY_COIN, UnlockType::BY_ADS};
  look.unlockType = turns[place % 3];
  if (look.price >= 1) return;
  if (look.unlockType == UnlockType::BY_COIN) look.price = CoinPrice(place);
  if (look.unlockType == UnlockType::BY_GEM) look.price = GemPrice(place);
}

void AssignUnlockTypes(std::vector<CustomObjectResource>& looks) {
  for (int place = 0; auto& look : looks) AssignUnlockType(look, place++);
}

}  // namespace quorvel
