// What a catalogue of 2,000 songs costs the player who looks for one.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/driver/engine.h"
#include "engine/objects/background.h"
#include "engine/objects/scene.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "selection/songs/list_song_controller.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

// Puts a generated catalogue of 2,000 songs into the menu of a game without a window, and times
// opening the song screen, searching it and scrolling it. Menu loads the scene first and then
// hands the catalogue to the level controller that the scene works with. It also opens and closes
// the screen once, so the very first opening is in none of the figures.
constexpr int count = 2000;

std::shared_ptr<SongData> LargeCatalogue() {
  auto catalogue = std::make_shared<SongData>();
  for (int i = 0; i < count; ++i) {
    Song& song = catalogue->listSong.emplace_back();
    song.id = fmt::format("song-{}", i);
    // Every seventh title starts in Vietnamese and every third has the German word: 1 is "Lantern
    // Waltz 1", 3 is "Lantern Überfahrt 3", 7 is "Đường đến Waltz 7".
    song.songName =
        fmt::format("{} {} {}", i % 7 ? "Lantern" : "Đường đến", i % 3 ? "Waltz" : "Überfahrt", i);
    song.singer = fmt::format("The band of week {}", i / 3);
    // Three songs share a week and thirty a mod, by whole division: song 100 is in week-33 and Mod
    // 3.
    song.weekId = fmt::format("week-{}", i / 3);
    song.modId = song.modName = fmt::format("Mod {}", i / 30);
    song.opCharacterIcon.name = i % 2 ? "characters/skipper/icon.neutral" : "characters/tock/icon.neutral";
    song.createdDate = "2026-11-28";
    song.bpm = 120;
  }
  return catalogue;
}

// The menu of a game without a window; only the work of the frame is measured.
struct Menu {
  Menu() {
    Workers::atOnce = true;
    Scenes::Load("ModeSelect5");
    Frames(60);
    LevelController::ins->PrepareListSong(LargeCatalogue());
    LevelController::ins->SetGameMode(GameMode::FreePlay);
    Open();
    Screens::Close();
    Frames(30);
  }
  ~Menu() { std::filesystem::remove_all(data); }
  void Frames(int frames) {
    while (frames--) engine.Step(1 / 60.f);
  }
  void Open() {
    Screens::Open("songs");
    engine.Step(1 / 60.f);
  }
  template <class T>
  T& Part() {
    // The result is dereferenced at once, so a T has to exist by then. The benchmarks ask for
    // their parts after Open.
    return *World::The().Find<T>(true);
  }

  const std::filesystem::path data =
      std::filesystem::temp_directory_path() / fmt::format("quorvel-bench-{}", getpid());
  Engine engine{{.headless = true, .data = data, .seed = 1, .content = {"assets", "build/content"}}};
};

void OpenSongs(benchmark::State& state) {
  Menu menu;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    menu.Open();
    // Only Open with its single frame is timed. The check, the closing and the sixty frames after
    // it stay out.
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    if (menu.Part<ListSongController>().First() != 0) state.SkipWithError("no song shows");
    Screens::Close();
    menu.Frames(60);
  }
}
BENCHMARK(OpenSongs)->UseManualTime()->Unit(benchmark::kMillisecond);

// From the key press to the frame that shows what was found; each time the first search of a fresh list.
void FirstSearch(benchmark::State& state) {
  Menu menu;
  menu.Open();
  for (auto _ : state) {
    state.PauseTiming();
    // With the clock stopped, the list is prepared anew and the field emptied, so the text set
    // below is a change in every round.
    menu.Part<ListSongController>().PrepareListSong();
    menu.Part<InputField>().Set("");
    menu.Frames(2);
    state.ResumeTiming();
    // Typed without the accent that the titles carry, as in "Lantern Überfahrt 12".
    menu.Part<InputField>().Set("uberfahrt 1");
    menu.engine.Step(1 / 60.f);
  }
}
BENCHMARK(FirstSearch)->Unit(benchmark::kMillisecond);

// Three new rows a frame, as fast as a finger throws.
void ScrollSongs(benchmark::State& state) {
  Menu menu;
  menu.Open();
  menu.Frames(30);
  auto& list = menu.Part<ListSongController>();
  ListView& view = *list.Owner().Get<ListView>();
  int row = 0;
  for (auto _ : state) {
    // Rows wrap at 1,990, which is no multiple of 3: after 1,989 comes 2, so the next pass stops
    // at other rows than the first.
    view.JumpTo(row = (row + 3) % (count - 10));
    menu.engine.Step(1 / 60.f);
  }
}
BENCHMARK(ScrollSongs)->Unit(benchmark::kMillisecond);

}  // namespace
