/*
 * Keeps lists of the singers, stages and songs used last, as ids with the latest first, and
 * deletes the folders of those that fall off the end. Each of the two public methods loads the
 * whole collection, changes its lists and stores it again. The cache is reached through a function
 * that is handed to ApplicationStorage at program start.
 */
#include "online/client/recent_cloud_resource_cache.h"

#include <algorithm>

#include "core/values/application_storage.h"
#include "online/client/cloud_resource.h"
#include "online/client/cloud_song.h"

namespace quorvel {

// The constant exists for its initializer, which installs the function; the cache itself is built
// at the first call.
static const bool answers = [] {
  ApplicationStorage::GetRecentResourceTracker = []() -> RecentCloudResourceCache& {
    static RecentCloudResourceCache cache;
    return cache;
  };
  return true;
}();

static void MoveToFront(std::vector<RecentResource>& recent, const std::string& id) {
  if (id.empty()) return;
  // Taking the old entry out first keeps an id from standing there twice and pushing another one
  // out.
  std::erase_if(recent, [&](const RecentResource& each) { return each.id == id; });
  recent.emplace(recent.begin())->id = id;
}

// `folderOf` tells where one of them lies; nowhere, if its id is no name for a folder.
static void Forget(std::vector<RecentResource>& recent, std::size_t kept, auto folderOf) {
  // With 20 to keep, a list of 21 loses its last entry. An entry without a folder leaves the list
  // too, but nothing is deleted for it.
  for (; recent.size() > kept; recent.pop_back())
    if (const std::filesystem::path folder = folderOf(recent.back().id); !folder.empty())
      LocalFileSystem::DeleteDirectory(folder);
}

template <class Resource>
static void Record(std::vector<RecentResource>& recent, const Resource& resource) {
  constexpr std::size_t kept = 20;
  MoveToFront(recent, resource.Id());
  // The name of the resource's class picks the folder, so equal ids of different kinds are told
  // apart.
  Forget(recent, kept, [](const std::string& id) {
    return CloudResource::GetResourceCacheFolder(std::string(Resource::Class().name), id);
  });
}

void RecentCloudResourceCache::RecordCharacter(const SongCharacter& character) {
  RecentResourceCollection recent = MainStorage::GetRecentResources();
  Record(recent.characters, character);
  MainStorage::SetRecentResources(recent);
}

void RecentCloudResourceCache::RecordCloudSong(const CloudSong& song) {
  constexpr std::size_t keptSongs = 30;
  RecentResourceCollection recent = MainStorage::GetRecentResources();
  Record(recent.characters, song.character);
  Record(recent.opponents, song.opponent);
  Record(recent.girlfriends, song.girlFriend);
  Record(recent.stages, song.stage);
  MoveToFront(recent.songs, song.identifier);
  Forget(recent.songs, keptSongs, CloudSong::GetMusicDataFolder);
  MainStorage::SetRecentResources(recent);
}

}  // namespace quorvel
