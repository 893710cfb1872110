#include "content/item_master.h"

#include "core/data/data_asset.h"

namespace quorvel {

static const DataFiles<ItemMaster> items("items/");

std::optional<ItemMaster> ItemMaster::FromText(std::string_view name) { return NamedAsset<ItemMaster>(name); }

}  // namespace quorvel
