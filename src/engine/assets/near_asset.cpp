#include "near_asset.h"

#include "engine/assets/assets.h"
#include "engine/objects/near_word.h"

namespace engine {

// "stages/quay" of "stages/quay.atlas.json"
static std::string WithoutEnding(const std::string& file) {
  const auto name = file.rfind('/');
  return file.substr(0, file.find('.', name == file.npos ? 0 : name));
}

std::string NearAsset(const std::string& path) {
  std::vector<std::string> files = Assets::List(path.substr(0, path.rfind('/')));
  for (auto& file : files) file = WithoutEnding(file);
  const std::vector<std::string_view> known(files.begin(), files.end());
  return DidYouMean(WithoutEnding(path), known);
}

}  // namespace engine
