// Loads bundle files, each once, and lets go of them when their scene ends or somebody asks for it.
#pragma once
#include <filesystem>
#include <optional>

#include "core/singleton.h"
#include "engine/assets/asset_bundle.h"

namespace quorvel {

struct LoadedBundleRecord {
  std::filesystem::path absoluteLocalAssetPath;
  Ref<AssetBundle> assetBundle;  // none once it was unloaded, by whomever
  bool isManualRelease = false;  // it stays when scenes change
  std::string sceneName;         // in which it was loaded
  bool isSceneLoaded = false;    // that scene has come again since
  std::string bundleHash;        // files with the same one are copies of each other
};

class AssetBundleCenter : public Singleton<AssetBundleCenter> {
 public:
  using Path = std::filesystem::path;
  static constexpr double longestLoad = 30;  // seconds; then it counts as failed

  // ---- loading. A file that is no good gives none, and the log says why ----
  // `loadingText` is shown meanwhile, unless it is empty.
  Answer<Ref<AssetBundle>> LoadLocalAssetBundleAsync(Path absoluteLocalAssetPath, bool isManualRelease,
                                                     std::string loadingText);
  Ref<AssetBundle> LoadLocalAssetBundle(const Path& absoluteLocalAssetPath, bool isManualRelease);
  void KeepOpen(const Path& path);  // one that is loaded stays from now on when scenes change
  // One that came from a server. If it is no good the file goes, so that it comes anew.
  Answer<Ref<AssetBundle>> LoadDownloadedAssetBundle(Path absoluteLocalAssetPath, bool isManualRelease,
                                                     std::string loadingText);

  // ---- what is loaded ----
  bool IsAssetBundleLoaded(const Path& path) const { return bool(GetLoadedAssetBundle(path)); }
  Ref<AssetBundle> GetLoadedAssetBundle(const Path& path) const;
  std::vector<Path> GetLoadedAssetBundlePaths() const;
  std::optional<Path> FindBundleWithSameContent(const Path& path) const;
  void LogLoadedAssetBundles() const;

  // ---- letting go ----
  bool UnloadAssetBundle(const Path& path, bool unloadAllLoadedObjects);
  int UnloadBundlesWithSameContent(const Path& path, bool unloadAllLoadedObjects);
  int UnloadAllAssetBundles(bool unloadAllLoadedObjects);
  int CleanupInvalidReferences();  // records whose bundle somebody else has unloaded

 private:
  struct Loading;
  void Created() override;
  void Destroyed() override { UnloadAllAssetBundles(true); }
  void OnSceneLoaded(const std::string& name);
  void OnSceneUnloaded(const std::string& name);

  static Loading Read(const Path& path);
  Ref<AssetBundle> Use(const Path& path, bool isManualRelease, const std::string& sceneName, Loading loading);
  template <class Test>
  int Unload(Test test, bool unloadAllLoadedObjects);
  int UnloadCopies(const std::string& hash, bool unloadAllLoadedObjects);

  using Records = std::vector<LoadedBundleRecord>;
  Records::iterator RecordOf(const Path& path);
  Records loadedBundleRecords;
  std::string sceneName_;  // that is active

  FIELDS(AssetBundleCenter, Component)
};

}  // namespace quorvel
