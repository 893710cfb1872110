// Things that the player has a number of: tickets for lucky draws, and the energy that songs of events take.
#pragma once
#include "content/icon.h"

namespace quorvel {

struct ItemMaster : Asset, Record {
  std::string id, itemName;
  Icon icon;
  int maxNum = 0;  // of energy: so much comes back by itself

  static std::optional<ItemMaster> FromText(std::string_view name);  // "@items/lantern-ticket"

  FIELDS(ItemMaster, Record, id, itemName, icon, maxNum)
};

struct GachaItemData {  // tickets that the player has just got
  ItemMaster itemMaster;
  int num = 0;
};

}  // namespace quorvel
