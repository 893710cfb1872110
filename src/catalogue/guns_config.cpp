/*
 * Loads the list of guns and checks that each template in it exists, naming the first one that
 * does not.
 */
#include "catalogue/guns_config.h"

#include "core/data/data_asset.h"
#include "core/data/data_check.h"

namespace quorvel {

static const DataFiles<GunsConfig> guns("guns/guns");
static const DataRule<GunsConfig> templates([](const GunsConfig& config) -> std::string {
  for (auto& gun : config.listGuns)
    if (!Assets::Has(gun + ".json")) return "listGuns: " + NoSuchAsset(gun);
  return "";
});

}  // namespace quorvel
