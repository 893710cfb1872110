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
      LogError("The build lacks the stage of " + song.id);
    if (!IsInBuild(song, "Level/" + song.GetFileId() + ".json"))
      LogError("The build lacks the chart of " + song.id);
  }
  engine::Log("The songs of the build are checked");
}

}  // namespace quorvel
