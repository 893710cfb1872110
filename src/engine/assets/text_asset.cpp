#include "text_asset.h"

#include <stdexcept>

namespace engine {

static std::shared_ptr<Asset> LoadText(const std::string& path) {
  for (const char* ending : {".json", ".lua", ".txt"}) {
    if (!Assets::Has(path + ending)) continue;
    auto asset = std::make_shared<TextAsset>();
    asset->name = path;
    asset->text = Assets::Read(path + ending);
    return asset;
  }
  throw std::runtime_error("there is no such text");
}

static const Assets::Loader texts(typeid(TextAsset), LoadText);

}  // namespace engine
