#include "content/item_master.h"

#include <filesystem>

#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "engine/objects/json_place.h"
#include "engine/objects/log.h"

namespace quorvel {

static const DataFiles<ItemMaster> items("items/");

// Rewards name the file, and draws and events take what is counted under the id.
static const DataReader names([] {
  constexpr engine::JsonStep id[] = {{"id"}};
  for (auto& file : Assets::List("items")) {
    const std::string name = std::filesystem::path(file).stem().string();
    const auto item = Assets::Load<ItemMaster>("items/" + name);
    if (!item || item->id == name) continue;
    const int line = engine::LineOf(Assets::Read(file), id);
    engine::LogError(file + ":" + std::to_string(line) + ": id: its file is called " + name);
  }
});

std::optional<ItemMaster> ItemMaster::FromText(std::string_view name) { return NamedAsset<ItemMaster>(name); }

}  // namespace quorvel
