#include "content/item_master.h"

#include "content/data_asset.h"

namespace quorvel {

static const Assets::Loader items(typeid(ItemMaster), ReadDataAsset<ItemMaster>);

std::optional<ItemMaster> ItemMaster::FromText(std::string_view name) { return NamedAsset<ItemMaster>(name); }

}  // namespace quorvel
