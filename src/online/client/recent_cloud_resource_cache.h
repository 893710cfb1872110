// The songs that players share and that were sung here, and who sang them, the latest first. What was not
// chosen for long leaves the device again.
#pragma once
#include "core/values/song_resources.h"

namespace quorvel {

class CloudSong;

class RecentCloudResourceCache {
 public:
  void RecordCharacter(const SongCharacter& character);
  void RecordCloudSong(const CloudSong& song);
};

}  // namespace quorvel
