#include "online/client/cloud_resource.h"

#include "core/values/local_file_system.h"
#include "online/client/application_server.h"

namespace quorvel {

std::filesystem::path CloudResource::GetResourceCacheFolder(const std::string& kind, const std::string& id) {
  return IsFileName(id) ? DataFolder() / "cache/resources" / kind / id : "";
}

bool CloudResource::IsBundleCached() const { return LocalFileSystem::Exists(GetLocalBundlePath()); }

static Answer<bool> Download(std::string url, std::string path) {
  if (path.empty()) co_return false;
  const auto text = co_await Ask(ApplicationServerHost::Server().DownloadPublicFile, url, path);
  co_return text.has_value();
}
Answer<bool> CloudResource::DownloadBundle() const { return Download(url_, GetLocalBundlePath()); }

CloudFileRecord CloudResource::GetCloudFiles() const {
  if (url_.empty() || folder_.empty()) return {};
  return {id_, url_, GetLocalBundlePath()};
}

}  // namespace quorvel
