/*
 * Gives each address a place on the device and loads bundles from there. GetLocalPath finds the
 * file, while CachedAssetStorage knows by the full address when it came; a cached file is valid
 * only if both agree. DownloadAssetBundle asks the server if need be and then loads,
 * LoadCachedAssetBundle only loads. Both pass on the items of the routines they run, so the caller
 * sees progress and errors as they come.
 */
#include "content/file_downloader_client.h"

#include <algorithm>
#include <limits>
#include <sstream>

#include "content/asset_bundle_center.h"
#include "content/asset_client.h"
#include "core/debug_log.h"
#include "core/texts/text_utils.h"
#include "core/values/feature_storages.h"
#include "core/values/local_file_system.h"
#include "engine/web/web.h"

namespace quorvel {

// Where the steps of an address lead from a folder. They come from servers, so each is checked like every
// name from outside.
static std::filesystem::path Below(std::filesystem::path folder, const std::string& address) {
  std::istringstream steps(address);
  // Each step is put to IsFileName before it is added, also the empty one between two slashes. One
  // bad step makes the whole path empty, which GetLocalPath hands on as "no file".
  for (std::string step; std::getline(steps, step, '/'); folder /= step)
    if (!IsFileName(step)) return {};
  return folder;
}

// Earlier versions kept the files of all servers in one folder. One that came from this address is still
// good.
static void TakeOver(const std::string& fileUrl, const std::filesystem::path& earlier,
                     const std::filesystem::path& now) {
  if (!LocalFileSystem::Exists(earlier) || LocalFileSystem::Exists(now)) return;
  // With the largest number of hours, age hardly matters: what is asked is whether a time was ever
  // kept for this address. Without that, a file of another server with the same steps could be
  // taken for this one.
  const bool hasCome = !CachedAssetStorage::IsExpired(fileUrl, std::numeric_limits<int>::max());
  if (!hasCome) return;
  std::error_code error;
  std::filesystem::create_directories(now.parent_path(), error);
  // Failures land in `error` and are not thrown. The file then stays where it was, and the new
  // place counts as empty.
  std::filesystem::rename(earlier, now, error);
}

// "https://somewhere/skins/5/neon?new": Servers/somewhere/skins/5/neon. Nobody puts a file into the place of
// another server's.
std::filesystem::path FileDownloaderClient::GetLocalPath(const std::string& fileUrl,
                                                         const std::string& ending) {
  // What follows "?" or "#" is cut off, so addresses that differ only there share one file, though
  // their times are kept apart.
  const std::string address = fileUrl.substr(0, fileUrl.find_first_of("?#"));
  const auto scheme = address.find("://");
  const auto begin = scheme == address.npos ? scheme : address.find('/', scheme + 3);
  // No scheme, no slash after the host, or a slash at the end: none of these names a file.
  if (begin == address.npos || address.ends_with('/')) return {};
  // Hosts mean the same in capitals or not, so both spellings must lead to one folder. The steps
  // after it keep their case.
  std::string host = TextUtils::ToLower(address.substr(scheme + 3, begin - scheme - 3));
  // Drops a login before the host. Without "@", npos + 1 is 0 and nothing is erased.
  host.erase(0, host.rfind('@') + 1);
  std::ranges::replace(host, ':', '+');  // before its port
  const std::string steps = address.substr(begin + 1) + ending;
  const std::filesystem::path path = Below(DataFolder() / "Servers", host + "/" + steps);
  // Asking for a path may thus move a file. It happens before the path is returned, so that a
  // check for existence right after finds it.
  if (!path.empty()) TakeOver(fileUrl, Below(DataFolder() / "Downloads", steps), path);
  return path;
}

bool FileDownloaderClient::HasValidCache(const std::string& fileUrl, bool allowToCache, int numCachedHours) {
  return allowToCache && !CachedAssetStorage::IsExpired(fileUrl, numCachedHours) &&
         LocalFileSystem::Exists(GetLocalPath(fileUrl));
}

// An empty address counts as done. The kept time is not touched, which is why HasValidCache must
// look for the file as well.
bool FileDownloaderClient::DeleteCachedFile(const std::string& fileUrl) {
  DebugLog::Log("Delete file from url: ", WithoutSecrets(fileUrl));
  if (fileUrl.empty()) return true;
  const std::filesystem::path path = GetLocalPath(fileUrl);
  if (!LocalFileSystem::Exists(path)) return false;
  LocalFileSystem::DeleteFile(path);
  return !LocalFileSystem::Exists(path);
}

// The path is taken by value, since the routine runs on after its caller's variables may be gone.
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
    auto* success = download.Item<HttpSuccessResult>();
    // The error has already been passed on by the loop, so the caller gets it as the last item.
    // After a success, the HttpSuccessResult comes through first and the bundle follows.
    if (!success) co_return;
    // What has been loaded from the last file stays. All else comes from the new one.
    if (!success->fromCache) AssetBundleCenter::Instance().UnloadAssetBundle(path, false);
  }
  Routine load = LoadBundle(path);
  while (co_await load.Next()) co_yield *load.LastItem();
}

Routine FileDownloaderClient::LoadCachedAssetBundle(std::string fileUrl, bool ignoreCacheExpired,
                                                    int numCachedHours) {
  const std::filesystem::path path = GetLocalPath(fileUrl);
  // `ignoreCacheExpired` waives the age only; the file itself must still be there.
  const bool isFresh = ignoreCacheExpired || !CachedAssetStorage::IsExpired(fileUrl, numCachedHours);
  if (!isFresh || !LocalFileSystem::Exists(path)) {
    co_yield HttpErrorResult{"Empty downloaded file!"};
    co_return;
  }
  Routine load = LoadBundle(path);
  while (co_await load.Next()) co_yield *load.LastItem();
}

}  // namespace quorvel
