/*
 * Keeps the bundles in use in one list that owns them, and ties each to the folder under which its
 * files are mounted. Use mounts the file, sets up how names and limits are looked up for its
 * templates, and hands out a reference that holds until Unload.
 */
#include "asset_bundle.h"

#include <algorithm>

#include "engine/assets/assets.h"

namespace engine {

static std::vector<std::unique_ptr<AssetBundle>>& InUse() {
  static std::vector<std::unique_ptr<AssetBundle>> bundles;
  return bundles;
}

AssetBundle& AssetBundle::Use(std::shared_ptr<const BundleFile> file, const std::filesystem::path& from,
                              TemplateLimits limits) {
  std::string folder = Assets::Mount(file, from);
  // Takes a copy of the folder, since the string itself is moved away below.
  limits.find = [folder](const std::string& name) { return Assets::Beside(folder, name); };
  Templates::limitsOf = [](const std::string& path) -> TemplateLimits* {
    auto holdsIt = [&](auto& bundle) { return path.starts_with(bundle->folder_); };
    auto bundle = std::ranges::find_if(InUse(), holdsIt);
    return bundle == InUse().end() ? nullptr : &(*bundle)->limits_;
  };
  InUse().emplace_back(new AssetBundle(std::move(file), std::move(folder), std::move(limits)));
  return *InUse().back();
}

AssetBundle::AssetBundle(std::shared_ptr<const BundleFile> file, std::string folder, TemplateLimits limits)
    : file_(std::move(file)), folder_(std::move(folder)), limits_(std::move(limits)) {
  for (auto& entry : file_->Entries()) assetNames_.push_back(BundleFile::AssetOf(entry.name));
  // Entries come by file name, which is another order: "a.icon.png" before "a.json" gives "a.icon"
  // before "a". Doubles must also be neighbours for unique.
  std::ranges::sort(assetNames_);
  const auto doubles = std::ranges::unique(assetNames_);
  assetNames_.erase(doubles.begin(), doubles.end());
}

void AssetBundle::Unload(bool unloadAllLoadedObjects) {
  Assets::Unmount(folder_, unloadAllLoadedObjects);
  // Destroys this very object, so Unmount has to read folder_ first and nothing may touch a member
  // afterwards.
  std::erase_if(InUse(), [this](auto& bundle) { return bundle.get() == this; });
}

}  // namespace engine
