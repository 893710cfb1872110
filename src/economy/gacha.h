// Lucky draws: what they cost, and when they are open.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "catalogue/icon.h"

namespace quorvel {

// One kind of ticket. Songs drop them, and a draw takes some.
struct ItemMaster : Record {
  std::string id, itemName;
  Icon icon;
  FIELDS(ItemMaster, Record, id, itemName, icon)
};

struct GachaItemData {  // tickets that the player has just got
  ItemMaster itemMaster;
  int num = 0;
};

struct GachaMaster : Record {
  std::string id;
  ItemMaster itemRequire;
  std::string startTime, endTime;  // empty: always open on that side
  FIELDS(GachaMaster, Record, id, itemRequire, startTime, endTime)
};

struct GachaMasterCollection : Asset, Record {  // "gacha/GachaMasterCollection"
  std::vector<GachaMaster> listGachaMaster;
  std::vector<GachaMaster> GetActiveGachaMasters() const;  // those that are open now
  FIELDS(GachaMasterCollection, Record, listGachaMaster)
};

}  // namespace quorvel
