// Lucky draws, as designers write them down: "gacha/GachaMasterCollection" lists those that songs give
// tickets for. The shop has some of its own, which it names: "@gacha/harbour-barrel".
#pragma once
#include "content/item_master.h"
#include "content/reward_data.h"

namespace quorvel {

ENUM(GachaRarity, Normal, Rare, Epic, Legendary)

struct GachaRewardMaster : Record {
  std::string name;
  RewardData reward;
  Icon icon, customBgIcon;
  Color customColor{1, 1, 1, 1};
  float weight = 0;  // its chance, measured by those of the others
  GachaRarity rarity{};

  // In percent, as GachaDraw::ComputeProbabilities makes them of all weights.
  float probFrom = 0, probTo = 0, probPercent = 0;

  FIELDS(GachaRewardMaster, Record, name, reward, icon, customBgIcon, customColor, weight, rarity, probFrom,
         probTo, probPercent)
};

struct GachaMaster : Asset, Record {
  std::string id, title, caption;  // caption: below the button that leads there
  ItemMaster itemRequire;
  int numItemPerRound = 5;  // tickets for one draw
  std::string description;
  std::vector<std::string> descriptions;  // one for each language; empty: the table of texts has them
  std::vector<GachaRewardMaster> listRewards;
  std::string startTime, endTime;  // empty: always open on that side
  std::string customGachaPopup;    // a screen of its own; empty: "gacha"

  std::string DescriptionByCurrentLanguage() const;

  static std::optional<GachaMaster> FromText(std::string_view name);

  FIELDS(GachaMaster, Record, id, title, caption, itemRequire, numItemPerRound, description, descriptions,
         listRewards, startTime, endTime, customGachaPopup)
};

struct GachaMasterCollection : Asset, Record {
  static constexpr const char* path = "gacha/GachaMasterCollection";

  std::vector<GachaMaster> listGachaMaster;
  std::vector<GachaMaster> GetActiveGachaMasters() const;  // those that are open now
  FIELDS(GachaMasterCollection, Record, listGachaMaster)
};

}  // namespace quorvel
