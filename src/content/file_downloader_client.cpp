#include "content/file_downloader_client.h"

#include <sstream>

#include "content/asset_bundle_center.h"
#include "content/asset_client.h"
#include "core/values/feature_storages.h"
#include "core/values/local_file_system.h"
#include "engine/web/web.h"

namespace quorvel {

// "https://somewhere/skins/5/neon?new": /skins/5/neon, below a folder that holds nothing else. Addresses come
// from servers, so each step is checked like every name from outside.
std::filesystem::path FileDownloaderClient::GetLocalPath(const std::string& fileUrl) {
  const std::string address = fileUrl.substr(0, fileUrl.find_first_of("?#"));
  const auto host = address.find("://");
  const auto begin = host == address.npos ? host : address.find('/', host + 3);
  if (begin == address.npos || address.ends_with('/')) return {};
  std::filesystem::path path = DataFolder() / "Downloads";
  std::istringstream steps(address.substr(begin + 1));
  for (std::string step; std::getline(steps, step, '/'); path /= step)
    if (!IsFileName(step)) return {};
  return path;
}

bool FileDownloaderClient::HasValidCache(const std::string& fileUrl, bool allowToCache, int numCachedHours) {
  return allowToCache && !CachedAssetStorage::IsExpired(fileUrl, numCachedHours) &&
         LocalFileSystem::Exists(GetLocalPath(fileUrl));
}

static Routine LoadBundle(std::filesystem::path path) {
  const Ref<AssetBundle> bundle =
      co_await AssetBundleCenter::Instance().LoadDownloadedAssetBundle(path, false, "");
  co_yield AssetBundleResult{bundle};
}

Routine FileDownloaderClient::DownloadAssetBundle(std::string fileUrl, bool allowToCache,
                                                  int numCachedHours) {
  const std::filesystem::path path = GetLocalPath(fileUrl);
  if (path.empty()) {
    co_yield HttpErrorResult{"no address of a file: " + WithoutSecrets(fileUrl)};
    co_return;
  }
  if (!HasValidCache(fileUrl, allowToCache, numCachedHours)) {
    Routine download = AssetClient::Download(fileUrl, path, 0, "");
    while (co_await download.Next()) co_yield *download.LastItem();
    if (download.Item<HttpErrorResult>()) co_return;
  }
  Routine load = LoadBundle(path);
  while (co_await load.Next()) co_yield *load.LastItem();
}

Routine FileDownloaderClient::LoadCachedAssetBundle(std::string fileUrl, bool ignoreCacheExpired,
                                                    int numCachedHours) {
  const std::filesystem::path path = GetLocalPath(fileUrl);
  const bool isFresh = ignoreCacheExpired || !CachedAssetStorage::IsExpired(fileUrl, numCachedHours);
  if (!isFresh || !LocalFileSystem::Exists(path)) {
    co_yield HttpErrorResult{"Empty downloaded file!"};
    co_return;
  }
  Routine load = LoadBundle(path);
  while (co_await load.Next()) co_yield *load.LastItem();
}

}  // namespace quorvel
