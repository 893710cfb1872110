// Lucky draws: what they cost, and when they are open.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "content/item_master.h"

namespace quorvel {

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
