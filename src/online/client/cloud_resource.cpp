#include "online/client/cloud_resource.h"

#include "core/values/local_file_system.h"

namespace quorvel {

std::filesystem::path CloudResource::GetResourceCacheFolder(const std::string& kind, const std::string& id) {
  return IsFileName(id) ? DataFolder() / "cache/resources" / kind / id : "";
}

bool CloudResource::IsBundleCached() const { return LocalFileSystem::Exists(GetLocalBundlePath()); }

CloudFileRecord CloudResource::GetCloudFiles() const {
  if (url_.empty() || folder_.empty()) return {};
  return {id_, url_, GetLocalBundlePath()};
}

}  // namespace quorvel
