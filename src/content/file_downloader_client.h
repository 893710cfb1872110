// Keeps downloaded bundles on the device and loads them from there.
#pragma once
#include <filesystem>

#include "core/servers/http_results.h"
#include "engine/assets/asset_bundle.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct AssetBundleResult {
  Ref<AssetBundle> bundle;  // none: the file is no good
};

// The bundles come as an AssetBundleResult at the end of the routine, or not at all: HttpErrorResult.
class FileDownloaderClient {
 public:
  static Routine DownloadAssetBundle(std::string fileUrl, bool allowToCache, int numCachedHours);
  static Routine LoadCachedAssetBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours);
  static bool HasValidCache(const std::string& fileUrl, bool allowToCache, int numCachedHours);

  static bool DeleteCachedFile(const std::string& fileUrl);  // false: there is none, or it stays

  // Where the file of an address is kept; empty for one that names no file. `ending` tells apart what comes
  // from the same place.
  static std::filesystem::path GetLocalPath(const std::string& fileUrl, const std::string& ending = "");
};

}  // namespace quorvel
