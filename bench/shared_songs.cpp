// What a tab with 10,000 shared songs costs the player who opens it and scrolls.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <map>

#include "core/values/main_storage.h"
#include "engine/driver/engine.h"
#include "engine/objects/background.h"
#include "engine/objects/scene.h"
#include "online/client/application_server.h"
#include "online/features/cloud_song_controller.h"

using namespace quorvel;

namespace {

// Runs the scene of shared songs without a window, against a server object that answers with
// 10,000 generated songs. It times opening the hottest tab, opening the favourites and scrolling.
// SharedSongs sets the answer before it loads the scene, then runs sixty frames before any clock
// starts. After its loop each benchmark checks the rows of the list and reports an error if they
// are not where they should be.
constexpr int count = 10'000;

GetHottestCloudSongsResponse ManySongs() {
  GetHottestCloudSongsResponse answer;
  for (int i = 0; i < count; ++i) {
    CloudSong& song = answer.songs.emplace_back();
    song.identifier = song.songId = fmt::format("song-{}", i);
    song.songName = fmt::format("The waltz of lamp {}", i);
    song.owner = "ann@friends.example";
    song.normalUrl = song.hardUrl = fmt::format("https://songs.example/{}/chart.json", i);
    song.character.avatarUrl = "characters/pip/icon.neutral";
    song.opponent.avatarUrl = i % 2 ? "characters/skipper/icon.neutral" : "characters/tock/icon.neutral";
  }
  return answer;
}

// The screen of a game without a window; only the work of the frame is measured.
struct SharedSongs {
  SharedSongs() {
    Workers::atOnce = true;
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    MainStorage::SetCloudSongAboutShown();
    // The songs are generated once and kept in the lambda. Each call returns a copy of all of
    // them, which is part of the cost wherever a request falls into a timed frame.
    ApplicationServerHost::Server().GetHottestCloudSongs.Answer([songs = ManySongs()] { return songs; });
    Scenes::Load("CloudSong");
    Frames(60);
  }
  // The server is static and would keep its answers after this object, so it is reset here, while
  // the engine still exists.
  ~SharedSongs() {
    ApplicationServerHost::server.reset();
    std::filesystem::remove_all(data);
  }
  void Frames(int frames) {
    while (frames--) engine.Step(1 / 60.f);
  }
  void Open(CloudSongHeaderType tab = CloudSongHeaderType::Hottest) {
    World::The().ActiveScene().Get<CloudSongController>()->OnChangeCloudSongHeader(tab);
    engine.Step(1 / 60.f);
  }

  // Must stay above the engine, whose options take this path: members are initialised in the order
  // of their declaration. The process number keeps runs at the same time apart.
  const std::filesystem::path data =
      std::filesystem::temp_directory_path() / fmt::format("quorvel-bench-{}", getpid());
  Engine engine{{.headless = true, .data = data, .seed = 1, .content = {"assets", "build/content"}}};
};

void OpenTab(benchmark::State& state) {
  SharedSongs screen;
  for (auto _ : state) screen.Open();
  if (World::The().ActiveScene().InChildren<ListView>()->First() != 0) state.SkipWithError("no song shows");
}
BENCHMARK(OpenTab)->Unit(benchmark::kMillisecond);

// Whoever gave them all a heart. They are asked for in a thousand pages, which all come at once.
void OpenFavourites(benchmark::State& state) {
  SharedSongs screen;
  std::map<std::string, CloudSong> all;
  std::string hearts;
  for (auto& song : ManySongs().songs) {
    hearts += "," + song.identifier;
    // The key is copied into the map before the assignment moves the song's strings away.
    all[song.identifier] = std::move(song);
  }
  MainStorage::AddFavoriteSong(hearts);
  // The answer refers to the local map, so requests may only come while that map lives.
  ApplicationServerHost::Server().GetFavoriteCloudSongs.Answer(
      [&all](const GetFavoriteCloudSongsRequest& request) {
        GetFavoriteCloudSongsResponse answer;
        for (auto& identifier : request.identifiers) answer.songs.push_back(all[identifier]);
        return answer;
      });
  for (auto _ : state) {
    // Emptied inside the timed loop, so that a later round can't live on the songs that an earlier
    // one fetched.
    CloudSongCache::Instance() = {};
    screen.Open(CloudSongHeaderType::Favorite);
  }
  if (World::The().ActiveScene().InChildren<ListView>()->First() != 0) state.SkipWithError("no song shows");
}
BENCHMARK(OpenFavourites)->Unit(benchmark::kMillisecond);

// Three new rows a frame, as fast as a finger throws.
void Scroll(benchmark::State& state) {
  SharedSongs screen;
  const auto list = World::The().ActiveScene().InChildren<ListView>();
  int row = 0;
  for (auto _ : state) {
    // Rows wrap at 9,990: after 9,987 comes 0, so the jump stays clear of the last ten songs.
    list->JumpTo(row = (row + 3) % (count - 10));
    screen.engine.Step(1 / 60.f);
  }
  if (list->Last() <= row) state.SkipWithError("no song shows");
}
BENCHMARK(Scroll)->Unit(benchmark::kMillisecond);

}  // namespace
