// The places that a character, a skin or an effect may come from.
#pragma once
#include "content/resource_loader.h"
#include "core/values/game_config.h"
#include "engine/assets/asset_bundle.h"

namespace quorvel {

// A template that the game brought along.
class ResourcesFolderLoader : public IResourceLoader {
 public:
  explicit ResourcesFolderLoader(std::string path) : path(std::move(path)) {}
  const std::string path;

 private:
  Answer<LoadedResult> Fetch(Wanted wanted) override;
};

// A bundle on this device. It stays open until the loader ends, or loads from another one.
class LocalAssetBundleFileLoader : public IResourceLoader {
 public:
  LocalAssetBundleFileLoader(std::string bundlePath, std::string assetName)
      : bundlePath(std::move(bundlePath)), assetName(std::move(assetName)) {}
  static LocalAssetBundleFileLoader FromStreamingAssets(const std::string& relativePath,
                                                        std::string assetName);
  ~LocalAssetBundleFileLoader() override { Dispose(); }

  std::string bundlePath;
  const std::string assetName;  // a part of the asset's name is enough
  void Dispose();

 private:
  Answer<LoadedResult> Fetch(Wanted wanted) override;
  void Open();

  Ref<AssetBundle> bundle;
  std::string loadedPath;
};

// A pack that the platform's store delivers. There is none: others come next.
class AssetPackLoader : public IResourceLoader {
 public:
  AssetPackLoader(std::string packName, std::string assetName)
      : packName(std::move(packName)), assetName(std::move(assetName)) {}
  static bool IsAvailable(const std::string&, const std::string&) { return false; }
  const std::string packName, assetName;

 private:
  Answer<LoadedResult> Fetch(Wanted wanted) override;
};

// A bundle from a server, kept on the device for some hours. It stays open until its scene is over: a singer
// finds its voice in there when it begins to sing.
class CloudBundleLoader : public IResourceLoader {
 public:
  CloudBundleLoader(std::string url, std::string assetName, bool ignoreCacheExpired,
                    bool needDownloadBeforeLoad = true,
                    int numCachedHours = GameConfig.NUM_HOUR_EXPIRE_SONGDATA)
      : url(std::move(url)),
        assetName(std::move(assetName)),
        ignoreCacheExpired(ignoreCacheExpired),
        needDownloadBeforeLoad(needDownloadBeforeLoad),
        numCachedHours(numCachedHours) {}
  bool IsCached() const;

  const std::string url, assetName;
  const bool ignoreCacheExpired, needDownloadBeforeLoad;  // otherwise only what is on the device counts
  const int numCachedHours;

 private:
  Answer<LoadedResult> Fetch(Wanted wanted) override;
};

}  // namespace quorvel
