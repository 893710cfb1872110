#include "online/client/recent_cloud_resource_cache.h"

#include <algorithm>

#include "core/values/application_storage.h"
#include "online/client/cloud_resource.h"

namespace quorvel {

static const bool answers = [] {
  ApplicationStorage::GetRecentResourceTracker = []() -> RecentCloudResourceCache& {
    static RecentCloudResourceCache cache;
    return cache;
  };
  return true;
}();

static void MoveToFront(std::vector<RecentResource>& recent, const std::string& id) {
  if (id.empty()) return;
  std::erase_if(recent, [&](const RecentResource& each) { return each.id == id; });
  recent.emplace(recent.begin())->id = id;
}

static void Forget(std::vector<RecentResource>& recent, const std::string& kind, std::size_t kept) {
  for (; recent.size() > kept; recent.pop_back())
    if (auto folder = CloudResource::GetResourceCacheFolder(kind, recent.back().id); !folder.empty())
      LocalFileSystem::DeleteDirectory(folder);
}

void RecentCloudResourceCache::RecordCharacter(const SongCharacter& character) {
  RecentResourceCollection recent = MainStorage::GetRecentResources();
  MoveToFront(recent.characters, character.Id());
  Forget(recent.characters, "SongCharacter", 20);
  MainStorage::SetRecentResources(recent);
}

}  // namespace quorvel
