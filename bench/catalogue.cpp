// What a large catalogue costs when the game starts.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "catalogue/catalogue_file.h"
#include "catalogue/weeks.h"

using namespace quorvel;

namespace {

// With the keys that the content build writes, and the addresses of a song that is downloaded.
constexpr const char* songText = R"(  {{
   "modId": "mod-{1}",
   "modName": "The mod number {1}",
   "songName": "The song number {0}",
   "singer": "The band of week {2}",
   "id": "song-{0}",
   "speedMultipleEasy": 0.9,
   "speedMultiple": 1.0,
   "speedMultipleHard": 1.1,
   "speedMultipleHell": 1.25,
   "hasVocal": true,
   "weekId": "week-{2}",
   "myCharacterIcon": "@characters/pip/icon.neutral",
   "opCharacterIcon": "@characters/singer-{2}/icon.neutral",
   "isIncludeInBuild": false,
   "unlock": false,
   "createdDate": "2026-{3:02}-28",
   "bpm": 104,
   "songUrlCollection": {{"songUrls": [
    {{"difficultMode": 1, "assetUrl": "https://content.example/song-{0}", "backupAssetUrl": "https://second.example/song-{0}"}},
    {{"difficultMode": 2, "assetUrl": "https://content.example/song-{0}-hard", "backupAssetUrl": ""}}]}}
  }})";

std::string LargeCatalogue(int songs) {
  std::string text;
  for (int i = 0; i < songs; ++i)
    text += (i ? ",\n" : "") + fmt::format(songText, i, i / 30, i / 3, i % 12 + 1);
  return "{\"listSong\": [\n" + text + "]}";
}

// From the text to lists and weeks that screens can show.
void LoadCatalogue(benchmark::State& state) {
  const std::string text = LargeCatalogue(int(state.range(0)));
  for (auto _ : state) {
    PlayState play;
    SongLists& songs = play.songs;
    Weeks weeks(play);
    play.songData = ReadCatalogue("SongData.json", text);
    songs.PrepareListSong();
    weeks.BuildWeeks();
    benchmark::DoNotOptimize(weeks.weeksInfo.size());
  }
  state.SetBytesProcessed(std::int64_t(state.iterations() * text.size()));
}
BENCHMARK(LoadCatalogue)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
