// Who has sung the songs that players share, the latest first. Singers that were not chosen for long leave
// the device again.
#pragma once
#include "core/values/song_resources.h"

namespace quorvel {

class RecentCloudResourceCache {
 public:
  void RecordCharacter(const SongCharacter& character);
};

}  // namespace quorvel
