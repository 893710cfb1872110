// A bundle in use: what it holds is loaded by path, like everything else.
//
//   AssetBundle& bundle = AssetBundle::Use(BundleFile::Open(path), path, limits);
//   Object& stage = Templates::Instantiate(bundle.PathOf("maps/tilt"));
#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/bundle_file.h"
#include "engine/objects/template.h"

namespace engine {

class AssetBundle : public Entity {
 public:
  static AssetBundle& Use(std::shared_ptr<const BundleFile> file, const std::filesystem::path& from,
                          TemplateLimits limits);

  const std::string& Name() const { return file_->Name(); }
  const std::vector<std::string>& AssetNames() const { return assetNames_; }  // "maps/tilt", by name
  std::string PathOf(const std::string& asset) const { return folder_ + asset; }

  // The end of it: every Ref to it reads as none. With its objects, templates and whatever nobody holds go,
  // too.
  void Unload(bool unloadAllLoadedObjects);

 private:
  AssetBundle(std::shared_ptr<const BundleFile> file, std::string folder, TemplateLimits limits);

  std::shared_ptr<const BundleFile> file_;
  std::string folder_;
  TemplateLimits limits_;
  std::vector<std::string> assetNames_;
};

}  // namespace engine
