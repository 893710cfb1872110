// What a shared song brings along: a singer, an opponent, a companion or a stage
// (core/values/song_resources.h), as it lies on this device.
#pragma once
#include <filesystem>

#include "core/values/song_resources.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct CloudFileRecord {  // all empty: there is nothing to fetch
  std::string Id, Url;
  std::filesystem::path LocalPath;
};

class CloudResource {
 public:
  template <class Resource>
  explicit CloudResource(const Resource& of)
      : folder_(GetResourceCacheFolder(std::string(Resource::Class().name), of.Id())),
        id_(of.Id()),
        url_(of.assetBundleUrl) {}

  // Each kind has a folder of its own, so that a stage and a singer may share an id. Ids come from other
  // players: one that is no name for a folder has none, and nothing is read, written or deleted for it.
  static std::filesystem::path GetResourceCacheFolder(const std::string& kind, const std::string& id);
  std::filesystem::path GetLocalBundlePath() const { return PathOf("bundle"); }
  std::filesystem::path GetLocalAvatarPath() const { return PathOf("avatar.png"); }

  bool IsBundleCached() const;
  Answer<bool> DownloadBundle() const;  // false: it could not be had
  CloudFileRecord GetCloudFiles() const;

 private:
  std::filesystem::path PathOf(const char* file) const { return folder_.empty() ? folder_ : folder_ / file; }

  std::filesystem::path folder_;
  std::string id_, url_;
};

}  // namespace quorvel
