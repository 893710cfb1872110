#include "catalogue/song_data_unit_test.h"

#include "engine/assets/assets.h"
#include "engine/assets/bundle_file.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(SongDataUnitTest)

// By itself, or in the song's bundle.
static bool IsInBuild(const Song& song, const std::string& file) {
  const auto bundle = Assets::Find(song.GetMapPath(Difficulty::normal));
  return Assets::Has(file) || (!bundle.empty() && BundleFile::Open(bundle)->Find(file));
}

void SongDataUnitTest::Started() {
  if (!songData) return;
  for (auto& song : songData->listSong) {
    if (song.isIncludeInBuild && !IsInBuild(song, "maps/" + song.id + ".json"))
      LogError("Thieu map trong build " + song.id);
    if (!IsInBuild(song, "Level/" + song.GetFileId() + ".json"))
      LogError("Thieu level trong build " + song.id);
  }
  engine::Log("Hoan thanh unit test songData");
}

}  // namespace quorvel
