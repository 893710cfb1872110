#include "text_asset.h"

#include <stdexcept>

#include "engine/assets/near_asset.h"

namespace engine {

static std::shared_ptr<Asset> LoadText(const std::string& path) {
  const std::string file = Assets::WithEnding(path, {".json", ".lua", ".txt"});
  if (file.empty()) throw std::runtime_error("there is no such text" + NearAsset(path));
  auto asset = std::make_shared<TextAsset>();
  asset->name = path;
  asset->text = Assets::Read(file);
  return asset;
}

static const Assets::Loader texts(typeid(TextAsset), LoadText);

}  // namespace engine
