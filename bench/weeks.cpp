// What the weeks of a large catalogue cost: to open them, to scroll through their list, to search in it, and
// to go from one to the next. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>

#include <filesystem>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "selection/weeks/week_select.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

// Drives one headless game by hand and times its week screens with a generated catalogue. TheGame
// builds the engine on its first call and keeps it, so all benchmarks here share it; the SDL
// variables are set before that, because SDL reads them when it starts. Each benchmark calls
// HaveLargeStory to load the scene and replace the catalogue, opens what it needs with Open, and
// moves time on with Wait.
Engine& TheGame() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  static const auto home = std::filesystem::temp_directory_path() / "bench-weeks";
  static Engine engine({.headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}});
  return engine;
}

void Wait(int frames) {
  for (int i = 0; i < frames; ++i) TheGame().Step(1 / 60.f);
}

// 2,000 songs in 667 weeks of 100 mods.
void HaveLargeStory() {
  auto catalogue = std::make_shared<SongData>();
  for (int i = 0; i < 2000; ++i) {
    Song& song = catalogue->listSong.emplace_back();
    song.id = song.songName = "song " + std::to_string(i);
    // Songs 1998 and 1999 share the last week, 666. Weeks and mods don't line up: songs 18 to 20
    // are all in week 6, but song 20 is already in mod 1.
    song.weekId = song.singer = "week " + std::to_string(i / 3);
    song.modId = song.modName = "mod " + std::to_string(i / 20);
    song.opCharacterIcon.name = "characters/tock/icon.neutral";
  }
  TheGame();
  Scenes::Load("ModeSelect5");
  Wait(60);
  // LevelController::ins is used unchecked, so it has to exist after the frames above.
  LevelController::ins->PrepareListSong(catalogue);
  LevelController::ins->weeks.UnlockFirstWeek();
}

template <class T>
Ref<T> Open() {
  Screens::Open("weeks");
  Wait(1);
  return World::The().Find<T>(true);
}

void OpenWeeks(benchmark::State& state) {
  LogCapture quiet;
  HaveLargeStory();
  for (auto _ : state) {
    Open<WeekSelect>();
    // The first frame after opening is timed; closing and its 30 frames are not, and they let the
    // next iteration start from a closed screen.
    state.PauseTiming();
    Screens::Close();
    Wait(30);
    state.ResumeTiming();
  }
}
BENCHMARK(OpenWeeks)->Unit(benchmark::kMillisecond);

void ScrollThroughWeeks(benchmark::State& state) {
  LogCapture quiet;
  HaveLargeStory();
  auto list = Open<ModListUI>();
  list->Owner().SetActive(true);
  list->OnSearchValueChanged("week");
  auto rows = list->Owner().Find("List")->Get<ListView>();
  int row = 0;
  for (auto _ : state) {
    // Starts over after row 649, which stays below the 667 weeks.
    rows->JumpTo(row++ % 650);
    Wait(1);
  }
}
BENCHMARK(ScrollThroughWeeks)->Unit(benchmark::kMillisecond);

void SearchForAWeek(benchmark::State& state) {
  LogCapture quiet;
  HaveLargeStory();
  auto list = Open<ModListUI>();
  list->Owner().SetActive(true);
  bool isFirst = false;
  for (auto _ : state) {
    // Alternates the text, so that no search repeats the one before it.
    isFirst = !isFirst;
    list->OnSearchValueChanged(isFirst ? "week 12" : "song 12");
  }
}
BENCHMARK(SearchForAWeek)->Unit(benchmark::kMillisecond);

void NextWeek(benchmark::State& state) {
  LogCapture quiet;
  HaveLargeStory();
  auto screen = Open<WeekSelect>();
  for (auto _ : state) {
    screen->NextWeek();
    Wait(1);
  }
}
BENCHMARK(NextWeek)->Unit(benchmark::kMillisecond);

}  // namespace
