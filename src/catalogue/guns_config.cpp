#include "catalogue/guns_config.h"

#include "content/data_asset.h"

namespace quorvel {

static const Assets::Loader guns(typeid(GunsConfig), ReadDataAsset<GunsConfig>);

}  // namespace quorvel
