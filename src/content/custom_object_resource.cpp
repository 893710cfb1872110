/*
 * Loads and checks collections of looks, and works out their names, skills and prices. Loading
 * fixes paths only; the prices of looks that name none come from AssignUnlockTypes or
 * AssignPricesOfOthers, which go by the place in the list. Reordering a list therefore changes
 * what its looks cost. The numbers of GameConfig are read at that moment, so a later change of
 * them shows only after the next assignment.
 */
#include "content/custom_object_resource.h"

#include <algorithm>
#include <limits>

#include "content/icon.h"
#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "core/values/kept_values.h"
#include "engine/assets/assets.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

// A list from a server has its pictures beside it, and may have the templates there, too.
static std::shared_ptr<Asset> ReadCollection(const std::string& path) {
  auto all =
      std::static_pointer_cast<BaseCustomObjectCollection>(ReadDataAsset<BaseCustomObjectCollection>(path));
  // "looks/HealthBarResourceCollection" gives "HealthBarResourceCollection". Without a slash,
  // rfind gives npos, one more is 0, and the whole path is the id.
  all->Id = path.substr(path.rfind('/') + 1);
  for (auto& look : all->collection) {
    look.iconSprite = Assets::Beside(path, look.iconSprite);
    for (auto& skill : look.skills) skill.icon = Assets::Beside(path, skill.icon);
    const std::string found = Assets::Beside(path, look.TemplatePath());
    // Only the folder is stored, since TemplatePath adds the last step again.
    look.prefabFolder = found.substr(0, found.rfind('/'));
  }
  return all;
}
static const Assets::Loader collections(typeid(BaseCustomObjectCollection), ReadCollection);
static const UniqueName names(&CustomObjectResource::Class, "id");

static const DataRule<CustomObjectResource> templates([](const CustomObjectResource& look) -> std::string {
  // A price of -1 leaves the price to the place in the list, and AssignUnlockType then chooses the
  // way to open it as well.
  constexpr int usual = -1;
  if (look.price < usual) return "price: " + std::to_string(look.price) + " is less than nothing";
  // 0 is also what a forgotten price reads as, so it is refused where coins or gems are asked for.
  if (look.price == 0 && (look.unlockType == UnlockType::BY_COIN || look.unlockType == UnlockType::BY_GEM))
    return "price: it is missing, and " + look.id + " would be free";
  if (look.cloudAssetUrl.empty() && !Assets::Has(look.TemplatePath() + ".json"))
    return NoSuchAsset(look.TemplatePath());
  const auto icon = Icon::FromText(look.iconSprite);
  return DataRules::Fault(Icon::Class(), &*icon);
});

// The pointer leads into `collection` and holds only until that vector changes.
const CustomObjectResource* BaseCustomObjectCollection::Find(const std::string& id) const {
  auto found = std::ranges::find(collection, TextUtils::ToLower(id),
                                 [](auto& look) { return TextUtils::ToLower(look.id); });
  return found == collection.end() ? nullptr : &*found;
}

// ==== one of them ====

std::string CustomObjectResource::GetDisplayName() const {
  if (!characterName.empty()) return Translated(characterName);
  // The test for an empty id is needed: substr(1) of an empty text throws.
  return id.empty() ? "" : TextUtils::ToUpper(id.substr(0, 1)) + id.substr(1);
}

const std::vector<Skill>& CustomObjectResource::Skills() const {
  // Static, because a reference to it is returned.
  static const std::vector<Skill> none;
  return GameConfig.ENABLE_CHARACTER_SKILL >= 1 ? skills : none;
}

// The first such skill counts, further ones are not added. It asks Skills(), so the result is 1
// while skills are switched off.
int CustomObjectResource::GetCoinMultiplier() const {
  const auto bonus = std::ranges::find(Skills(), SkillType::IncreaseCoinSkill, &Skill::type);
  return bonus == Skills().end() ? 1 : bonus->xTimes;
}

bool CustomObjectResource::IsVoiceEnabled() const { return Kept<int>("CharacterVoice" + id, 1) > 0; }
void CustomObjectResource::SetVoiceEnabled(bool on) const { Keep("CharacterVoice" + id, int(on)); }

// ==== what they cost ====

// Below 1 there is no highest price. All these numbers may be tuned from afar, to any size.
static int Price(std::int64_t price, int highest) {
  const int most = highest >= 1 ? highest : std::numeric_limits<int>::max();
  // Clamped in 64 bits and only then made an int, so a huge product ends at the highest price and
  // a negative one at 0.
  return int(std::clamp<std::int64_t>(price, 0, most));
}

static int CoinPrice(std::int64_t before) {  // of those that cost coins
  return Price(GameConfig.NUM_COIN_UNLOCK_CHARACTER_DEFAULT +
                   before * GameConfig.NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK,
               GameConfig.MAX_COIN_NEED_TO_UNLOCK_CHARACTER);
}

// Takes the place in the whole list, not the number of gem looks before it. Gem turns are at 0, 3,
// 6, so dividing by 3 adds one full step for each: with a step of 10, place 6 adds 20.
static int GemPrice(std::int64_t place) {
  const int usualHighest = 100;
  const int highest = GameConfig.MAX_GEM_NEED_TO_UNLOCK_CHARACTER;
  return Price(GameConfig.NUM_GEM_UNLOCK_CHARACTER_DEFAULT +
                   place * GameConfig.NUM_GEM_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK / 3,
               highest >= 1 ? highest : usualHighest);
}

static void AssignUnlockType(CustomObjectResource& look, int place) {
  const UnlockType turns[] = {UnlockType::BY_GEM, UnlockType::BY_COIN, UnlockType::BY_ADS};
  const bool isOpen = look.canUnlockByAds;
  const bool saysMore = look.unlockType != UnlockType::NONE && look.price >= 0;
  // Being closed to ads outranks all else, even an unlock type of its own. Otherwise its own
  // choice counts, and last the turn: places 0, 1, 2 are gem, coin, ad, and 3 is gem again.
  look.UnlockTypeRuntime = !isOpen ? UnlockType::BY_EVENT : saysMore ? look.unlockType : turns[place % 3];
  look.priceRuntime = 0;
  if (!isOpen || saysMore) return;
  // Place 4 is the second coin turn, and 4 / 3 = 1 turn came before it. Looks with a price of
  // their own use up their places, too.
  if (look.UnlockTypeRuntime == UnlockType::BY_COIN) look.priceRuntime = CoinPrice(place / 3);
  if (look.UnlockTypeRuntime == UnlockType::BY_GEM) look.priceRuntime = GemPrice(place);
}

void AssignUnlockTypes(std::vector<CustomObjectResource>& looks) {
  for (int place = 0; auto& look : looks) AssignUnlockType(look, place++);
}

void AssignPricesOfOthers(std::vector<CharacterResource>& singers) {
  const int every = GameConfig.NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN;
  const bool costSome = GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 && every >= 1;
  for (int place = 0; auto& singer : singers) {
    // With `every` at 5, places 5 and 10 cost CoinPrice(0) and CoinPrice(1), and the first singer
    // never costs coins. `costSome` must be asked first: it rules out a division by zero.
    const bool costs = costSome && place > 0 && place % every == 0;
    singer.UnlockTypeRuntime = costs ? UnlockType::BY_COIN : UnlockType::BY_ADS;
    singer.priceRuntime = costs ? CoinPrice(place / every - 1) : 0;
    ++place;
  }
}

}  // namespace quorvel
