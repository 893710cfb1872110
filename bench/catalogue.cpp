// What a large catalogue costs when the game starts.
#include <benchmark/benchmark.h>

#include "catalogue/catalogue_file.h"
#include "catalogue/weeks.h"
#include "engine/objects/json.h"
#include "engine/store/preferences.h"

using namespace quorvel;

namespace {

std::string LargeCatalogue(int songs) {
  SongData catalogue;
  for (int i = 0; i < songs; ++i) {
    Song& song = catalogue.listSong.emplace_back();
    song.id = "mod" + std::to_string(i / 30) + "_song-" + std::to_string(i);
    song.songName = "The song number " + std::to_string(i);
    song.singer = "A band";
    song.weekId = "week-" + std::to_string(i / 3);
    song.createdDate = "2026-" + std::to_string(i % 12 + 1) + "-01";
    song.opCharacterIcon.name = "characters/singer" + std::to_string(i / 3) + "/icon.neutral";
    song.songUrlCollection.songUrls.resize(4);
  }
  return ToJson(SongData::Class(), &catalogue, Layout::indented);
}

// From the text to lists and weeks that screens can show.
void LoadCatalogue(benchmark::State& state) {
  const std::string text = LargeCatalogue(int(state.range(0)));
  for (auto _ : state) {
    PlayState play;
    SongLists songs(play);
    Weeks weeks(play, songs);
    play.songData = ReadCatalogue("SongData.json", text);
    songs.PrepareListSong();
    weeks.BuildWeeks();
    benchmark::DoNotOptimize(weeks.weeksInfo.size());
  }
  state.SetBytesProcessed(std::int64_t(state.iterations() * text.size()));
}
BENCHMARK(LoadCatalogue)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
