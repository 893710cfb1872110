/*
 * Fetches templates, components of them or data from the game's own files, from bundles on the
 * device or from a server. A loader with a source ends in one of the two shared Load functions:
 * the one for bundles finds the full name and passes its path to the other. What cannot be had
 * comes back as an empty LoadedResult, which sends a chain on to its next loader.
 */
#include "content/resource_loaders.h"

#include <algorithm>

#include "content/bundle_limits.h"
#include "content/file_downloader_client.h"
#include "content/resource_loader_chain.h"
#include "content/streaming_asset_paths.h"
#include "core/debug_log.h"
#include "core/texts/text_utils.h"
#include "engine/assets/prepare.h"
#include "engine/web/web.h"

namespace quorvel {

// ==== what they share ====

LoadedResult IResourceLoader::Load(const std::string& path, const Wanted& wanted) {
  // Without a finder it is data, which is loaded by its type.
  if (!wanted.in) return {nullptr, Assets::Load(path, *wanted.type)};
  try {
    // A template that lacks the wanted component gives null here, so the result is empty although
    // the template exists.
    return {wanted.in(Templates::Load(path)), nullptr};
  } catch (const std::exception& error) {
    LogError(error.what());
    return {};
  }
}

// The first asset whose name contains this one; empty: there is none.
static std::string FindAsset(const AssetBundle& bundle, const std::string& assetName) {
  // Both sides are compared in lower case, so "Pip" finds "characters/pip". Where several names
  // contain the part, the order of AssetNames decides; an empty part matches the first name.
  const std::string part = TextUtils::ToLower(assetName);
  auto& names = bundle.AssetNames();
  auto name = std::ranges::find_if(
      names, [&](auto& each) { return TextUtils::ToLower(each).find(part) != each.npos; });
  return name == names.end() ? "" : *name;
}

LoadedResult IResourceLoader::Load(const AssetBundle& bundle, const std::string& assetName,
                                   const Wanted& wanted) {
  const std::string name = FindAsset(bundle, assetName);
  if (!name.empty()) return Load(bundle.PathOf(name), wanted);
  LogError(bundle.Name() + ": there is no " + assetName + " in this bundle");
  return {};
}

Answer<LoadedResult> ResourceLoaderChain::Fetch(Wanted wanted) {
  // LoadFrom sets where to start: with three loaders and first = 1, the second and third are
  // tried. An index past the end tries none and ends in the error below.
  for (std::size_t i = first; i < loaders.size(); ++i)
    if (const LoadedResult loaded = co_await loaders[i]->Fetch(wanted)) co_return loaded;
  LogError("LOAD OBJECT FAILED");
  co_return {};
}

// ==== a template of the game ====

Answer<LoadedResult> ResourcesFolderLoader::Fetch(Wanted wanted) {
  DebugLog::Log("START LOAD OBJECT FROM RESOUCE: ", path);
  const LoadedResult loaded = Load(path, wanted);
  if (!loaded) LogError("Couldn't not load object from " + path);
  co_return loaded;
}

// ==== a bundle on this device ====

LocalAssetBundleFileLoader LocalAssetBundleFileLoader::FromStreamingAssets(const std::string& relativePath,
                                                                           std::string assetName) {
  return {relativePath.empty() ? "" : StreamingAssetPaths::Get(relativePath), std::move(assetName)};
}

Answer<LoadedResult> LocalAssetBundleFileLoader::Fetch(Wanted wanted) {
  if (!bundlePath.empty()) Open();
  co_return bundle ? Load(*bundle, assetName, wanted) : LoadedResult();
}

void LocalAssetBundleFileLoader::Open() {
  DebugLog::Log("START LOAD OBJECT FROM STREAMING ASSET: ", bundlePath);
  // The path can be changed between loads, so the open bundle serves again only for the same path,
  // whatever its case.
  if (bundle && TextUtils::ToLower(loadedPath) == TextUtils::ToLower(bundlePath))
    return DebugLog::Log("Reusing already loaded asset bundle: ", loadedPath);
  Dispose();
  try {
    bundle = AssetBundle::Use(BundleFile::Open(bundlePath), bundlePath, BundleLimits());
    loadedPath = bundlePath;
  } catch (const std::exception& error) {
    LogError(bundlePath + ": " + error.what());
  }
}

void LocalAssetBundleFileLoader::Dispose() {
  if (bundle) bundle->Unload(false);
}

// ==== a pack of the platform's store ====

Answer<LoadedResult> AssetPackLoader::Fetch(Wanted) {
  // Empty without an error, so a chain simply goes on to its next loader.
  DebugLog::Log("START LOAD BUNDLE FROM GG DELIVERY: ", assetName, ", ", packName);
  co_return {};
}

// ==== a bundle from a server ====

bool CloudBundleLoader::IsCached() const {
  return FileDownloaderClient::HasValidCache(url, true, numCachedHours);
}

Answer<LoadedResult> CloudBundleLoader::Fetch(Wanted wanted) {
  DebugLog::Log("START LOAD BUNDLE FROM URL: ", WithoutSecrets(url), ", ", assetName);
  if (url.empty() || assetName.empty()) co_return {};
  // Only the way through the cache is told of ignoreCacheExpired; a download is given just the
  // hours.
  Routine source = needDownloadBeforeLoad
                       ? FileDownloaderClient::DownloadAssetBundle(url, true, numCachedHours)
                       : FileDownloaderClient::LoadCachedAssetBundle(url, ignoreCacheExpired, numCachedHours);
  while (co_await source.Next()) co_yield *source.LastItem();
  if (auto* error = source.Item<HttpErrorResult>())
    DebugLog::Log("Couldn't load pack ", assetName, " : ", WithoutSecrets(url), " from ",
                  needDownloadBeforeLoad ? "server" : "cache", ": ", error->message);
  auto* result = source.Item<AssetBundleResult>();
  if (!result || !result->bundle) co_return {};
  const std::string name = FindAsset(*result->bundle, assetName);
  // Only templates are prepared. A name that was not found is left to Load, which searches again
  // and reports it.
  if (wanted.in && !name.empty()) co_await Prepare({result->bundle->PathOf(name)});
  // The bundle may have been closed during the wait above, so it is checked once more before use.
  co_return result->bundle ? Load(*result->bundle, assetName, wanted) : LoadedResult();
}

}  // namespace quorvel
