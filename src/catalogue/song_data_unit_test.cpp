#include "catalogue/song_data_unit_test.h"

#include "engine/assets/assets.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(SongDataUnitTest)

void SongDataUnitTest::Started() {
  if (!songData) return;
  for (auto& song : songData->listSong) {
    if (song.isIncludeInBuild && !Assets::Has("maps/" + song.id + ".json"))
      LogError("Thieu map trong build " + song.id);
    if (!Assets::Has("Level/" + song.GetFileId() + ".json")) LogError("Thieu level trong build " + song.id);
  }
  engine::Log("Hoan thanh unit test songData");
}

}  // namespace quorvel
