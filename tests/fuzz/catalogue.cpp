// Any text as a catalogue: it is read, ordered, and the story is gone through.
#include <cstdlib>

#include "catalogue/catalogue_file.h"
#include "catalogue/weeks.h"
#include "core/modes.h"
#include "engine/objects/log.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  LogCapture log;
  PlayState play;
  SongLists& songs = play.songs;
  Weeks weeks(play);
  play.songData = ReadCatalogue("catalogue", {reinterpret_cast<const char*>(data), size});
  if (play.songData->listSong.empty() && log.lines.empty())
    std::abort();  // an empty catalogue is never silent
  for (auto mode : {GameMode::FreePlay, GameMode::StoryMode}) {
    play.Choose({mode});
    songs.PrepareListSong();
    weeks.BuildWeeks();
    for (auto& week : weeks.weeksInfo) (void)weeks.GetNextWeeks(week.week);
  }
  for (auto& song : play.listSong()) (void)songs.GetListSongRecommend(*song);
  return 0;
}
