// Any text as what a player's file holds, under the key of every record.
#include <unistd.h>

#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/log.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  // The process id is part of the name, so that fuzzers running side by side do not write into
  // each other's files.
  static Preferences preferences(std::filesystem::temp_directory_path() /
                                 ("quorvel-fuzz-" + std::to_string(getpid())));
  const std::string text(reinterpret_cast<const char*>(data), size);
  LogCapture quiet;
  // The same text goes under all the keys, so a reader also meets text that would suit another
  // record.
  for (const char* key : {"watched-cloud-songs", "liked-cloud-songs", "disliked-cloud-songs",
                          "RecentResourceCollectionKey", "SelectedCloudSongKey", "favorite-songs"})
    preferences.Set(key, text);
  // What was read is changed and written back, so that saving is tried on whatever the reader made
  // of the text and not just on fresh lists.
  auto watched = MainStorage::GetWatchedCloudSongs();
  watched.AddOrUpdate({});
  MainStorage::SetWatchedCloudSongs(watched);
  auto liked = MainStorage::GetLikedCloudSongs();
  liked.Add("tilt");
  MainStorage::SetLikedCloudSongs(liked);
  MainStorage::SetRecentResources(MainStorage::GetRecentResources());
  (void)MainStorage::GetSelectedCloudSongCharacter();
  MainStorage::AddFavoriteSong("tilt");
  // The preferences are static, so they are emptied here and the next input does not find what
  // this one added.
  preferences.DeleteAll();
  return 0;
}
