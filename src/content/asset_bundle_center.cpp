#include "content/asset_bundle_center.h"

#include <algorithm>

#include "content/asset_client.h"
#include "content/bundle_limits.h"
#include "content/loading_text.h"
#include "core/debug_log.h"
#include "core/format.h"
#include "core/texts/text_translator.h"
#include "engine/media/digest.h"
#include "engine/objects/background.h"
#include "engine/store/files.h"

namespace quorvel {

REGISTER(AssetBundleCenter)

void AssetBundleCenter::Created() {
  Singleton::Created();
  sceneName_ = Scenes::ActiveName();
  Scenes::changing.Add(this, [this](const std::string&) { OnSceneUnloaded(sceneName_); });
  Scenes::loaded.Add(this, [this](const std::string& name) { OnSceneLoaded(sceneName_ = name); });
}

// ==== loading ====

struct AssetBundleCenter::Loading {
  std::shared_ptr<const BundleFile> file;
  std::string hash;    // empty: there is no such file
  std::string reason;  // why there is no bundle
};

// Beside the game: a large one takes longer than a frame.
AssetBundleCenter::Loading AssetBundleCenter::Read(const Path& path) {
  auto bytes = ReadFile(path);
  if (!bytes) return {nullptr, "", "there is no such file"};
  Loading loading{nullptr, Md5(*bytes), ""};
  try {
    loading.file = std::make_shared<const BundleFile>(std::move(*bytes));
  } catch (const std::exception& error) {
    loading.reason = error.what();
  }
  return loading;
}

Answer<Ref<AssetBundle>> AssetBundleCenter::LoadLocalAssetBundleAsync(Path path, bool isManualRelease,
                                                                      std::string loadingText) {
  const std::string sceneName = Scenes::ActiveName();
  if (auto loaded = GetLoadedAssetBundle(path)) co_return loaded;
  auto loading = InBackground([path] { return Read(path); });
  const double start = Time().real;
  while (!loading.IsDone()) {
    if (!loadingText.empty()) LoadingText::Show(Translated(loadingText) + "...");
    if (Time().real - start > longestLoad) {
      DebugLog::LogError("Timeout loading asset bundle: ", path.string());
      co_return nullptr;
    }
    co_await NextFrame();
  }
  co_return Use(path, isManualRelease, sceneName, std::move(loading.Result()));
}

Ref<AssetBundle> AssetBundleCenter::LoadLocalAssetBundle(const Path& path, bool isManualRelease) {
  if (auto loaded = GetLoadedAssetBundle(path)) return loaded;
  return Use(path, isManualRelease, Scenes::ActiveName(), Read(path));
}

void AssetBundleCenter::KeepOpen(const Path& path) {
  if (auto record = RecordOf(path); record != loadedBundleRecords.end()) record->isManualRelease = true;
}

Answer<Ref<AssetBundle>> AssetBundleCenter::LoadDownloadedAssetBundle(Path path, bool isManualRelease,
                                                                      std::string loadingText) {
  const double start = Time().real;
  const Ref<AssetBundle> bundle = co_await LoadLocalAssetBundleAsync(path, isManualRelease, loadingText);
  const bool tookTooLong = Time().real - start > longestLoad;
  if (!bundle && !tookTooLong) AssetClient::Refuse(path);
  co_return bundle;
}

// Somebody else may have loaded the same file meanwhile. Of two copies only the newer one stays.
Ref<AssetBundle> AssetBundleCenter::Use(const Path& path, bool isManualRelease, const std::string& sceneName,
                                        Loading loading) {
  if (auto loaded = GetLoadedAssetBundle(path)) return loaded;
  if (!loading.file) {
    LogError(path.filename().string() + ": " + loading.reason);
    DebugLog::LogError("Failed to load asset bundle: ", path.string(), ". The file may be corrupted.");
    return nullptr;
  }
  UnloadCopies(loading.hash, true);
  Ref<AssetBundle> bundle = AssetBundle::Use(loading.file, path, BundleLimits());
  if (auto record = RecordOf(path); record != loadedBundleRecords.end()) {
    record->assetBundle = bundle;
    record->bundleHash = loading.hash;
  } else {
    loadedBundleRecords.push_back({path, bundle, isManualRelease, sceneName, false, loading.hash});
  }
  return bundle;
}

// ==== what is loaded ====

AssetBundleCenter::Records::iterator AssetBundleCenter::RecordOf(const Path& path) {
  return std::ranges::find(loadedBundleRecords, path, &LoadedBundleRecord::absoluteLocalAssetPath);
}

Ref<AssetBundle> AssetBundleCenter::GetLoadedAssetBundle(const Path& path) const {
  auto record = std::ranges::find(loadedBundleRecords, path, &LoadedBundleRecord::absoluteLocalAssetPath);
  return record == loadedBundleRecords.end() ? nullptr : record->assetBundle;
}

std::vector<AssetBundleCenter::Path> AssetBundleCenter::GetLoadedAssetBundlePaths() const {
  std::vector<Path> paths;
  for (auto& record : loadedBundleRecords)
    if (record.assetBundle) paths.push_back(record.absoluteLocalAssetPath);
  return paths;
}

static std::string HashOf(const std::filesystem::path& path) {
  auto bytes = ReadFile(path);
  return bytes ? Md5(*bytes) : "";
}

std::optional<AssetBundleCenter::Path> AssetBundleCenter::FindBundleWithSameContent(const Path& path) const {
  const std::string hash = HashOf(path);
  for (auto& record : loadedBundleRecords)
    if (record.assetBundle && record.bundleHash == hash) return record.absoluteLocalAssetPath;
  return {};
}

void AssetBundleCenter::LogLoadedAssetBundles() const {
  DebugLog::Log("Currently loaded AssetBundles: ", loadedBundleRecords.size());
  for (auto& record : loadedBundleRecords) {
    const std::string path = record.absoluteLocalAssetPath.string();
    if (record.assetBundle)
      DebugLog::Log(Format("  - {0} (Scene: {1}, Manual Release: {2})", path, record.sceneName,
                           record.isManualRelease ? "True" : "False"));
    else
      DebugLog::LogWarning("  - ", path, " (NULL BUNDLE)");
  }
}

// ==== letting go ====

// Those that the test names. Gives how many bundles were still there.
template <class Test>
int AssetBundleCenter::Unload(Test test, bool unloadAllLoadedObjects) {
  int unloaded = 0;
  std::erase_if(loadedBundleRecords, [&](LoadedBundleRecord& record) {
    if (!record.assetBundle || !test(record)) return false;
    DebugLog::Log("Unloading asset bundle: ", record.absoluteLocalAssetPath.string());
    record.assetBundle->Unload(unloadAllLoadedObjects);
    ++unloaded;
    return true;
  });
  return unloaded;
}

int AssetBundleCenter::UnloadCopies(const std::string& hash, bool unloadAllLoadedObjects) {
  auto isCopy = [&](auto& record) { return record.bundleHash == hash; };
  return Unload(isCopy, unloadAllLoadedObjects);
}

int AssetBundleCenter::UnloadBundlesWithSameContent(const Path& path, bool unloadAllLoadedObjects) {
  return UnloadCopies(HashOf(path), unloadAllLoadedObjects);
}

bool AssetBundleCenter::UnloadAssetBundle(const Path& path, bool unloadAllLoadedObjects) {
  auto isIt = [&](auto& record) { return record.absoluteLocalAssetPath == path; };
  return Unload(isIt, unloadAllLoadedObjects) > 0;
}

int AssetBundleCenter::UnloadAllAssetBundles(bool unloadAllLoadedObjects) {
  const int unloaded = Unload([](auto&) { return true; }, unloadAllLoadedObjects);
  loadedBundleRecords.clear();
  DebugLog::Log("Unloaded ", unloaded, " asset bundles");
  return unloaded;
}

int AssetBundleCenter::CleanupInvalidReferences() {
  const auto removed = std::erase_if(loadedBundleRecords, [](auto& record) { return !record.assetBundle; });
  if (removed) DebugLog::Log("Cleaned up ", removed, " invalid AssetBundle references");
  return int(removed);
}

// A bundle may have been loaded for the scene that comes next, so only one that was there from the beginning
// to the end of a scene goes with it.
void AssetBundleCenter::OnSceneLoaded(const std::string& name) {
  Log("SCENE LOADED: " + name + ", Single");
  for (auto& record : loadedBundleRecords)
    if (record.sceneName == name) record.isSceneLoaded = true;
}

void AssetBundleCenter::OnSceneUnloaded(const std::string& name) {
  Log("SCENE UNLOADED: " + name);
  auto isOver = [&](auto& record) {
    return record.sceneName == name && !record.isManualRelease && record.isSceneLoaded;
  };
  Unload(isOver, true);
  CleanupInvalidReferences();
}

}  // namespace quorvel
