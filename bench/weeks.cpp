// What the weeks of a large catalogue cost: to open them, to scroll through their list, and to search in it.
#include <benchmark/benchmark.h>

#include "catalogue/level_controller.h"
#include "engine/assets/assets.h"
#include "engine/objects/scene.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "selection/week_select.h"
#include "ui/screens.h"

using namespace quorvel;

namespace {

// 2,000 songs in 700 weeks of 100 mods.
struct LargeStory {
  LargeStory() {
    Assets::AddRoot("assets");
    Assets::AddRoot("build/content");
    auto catalogue = std::make_shared<SongData>();
    for (int i = 0; i < 2000; ++i) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.songName = "song " + std::to_string(i);
      song.weekId = song.singer = "week " + std::to_string(i / 3);
      song.modId = song.modName = "mod " + std::to_string(i / 20);
      song.opCharacterIcon.name = "characters/tock/icon.neutral";
    }
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    level->weeks.UnlockFirstWeek();
    Scenes::Load("ModeSelect5");
    for (int i = 0; i < 60; ++i) world.Frame(1 / 60.f);
  }
  ~LargeStory() { Assets::Reset(); }

  void Open() {
    Screens::Open("weeks");
    world.Frame(1 / 60.f);
  }
  Ref<ModListUI> OpenList() {
    Open();
    auto list = world.ActiveScene().InChildren<ModListUI>(true);
    list->Owner().SetActive(true);
    world.Frame(1 / 60.f);
    return list;
  }

  Mixer mixer;
  World world;
  Ref<LevelController> level;
};

void OpenWeeks(benchmark::State& state) {
  LargeStory story;
  for (auto _ : state) {
    story.Open();
    state.PauseTiming();
    Screens::Close();
    for (int i = 0; i < 30; ++i) story.world.Frame(1 / 60.f);
    state.ResumeTiming();
  }
}
BENCHMARK(OpenWeeks)->Unit(benchmark::kMillisecond);

void ScrollThroughAllWeeks(benchmark::State& state) {
  LargeStory story;
  story.OpenList()->OnSearchValueChanged("week");
  auto rows = story.world.ActiveScene().InChildren<ModListUI>()->Owner().Find("List")->Get<ListView>();
  int row = 0;
  for (auto _ : state) {
    rows->JumpTo(row++ % 650);
    story.world.Frame(1 / 60.f);
  }
}
BENCHMARK(ScrollThroughAllWeeks)->Unit(benchmark::kMillisecond);

void SearchForAWeek(benchmark::State& state) {
  LargeStory story;
  auto list = story.OpenList();
  bool isFirst = false;
  for (auto _ : state) list->OnSearchValueChanged((isFirst = !isFirst) ? "week 12" : "song 12");
}
BENCHMARK(SearchForAWeek)->Unit(benchmark::kMillisecond);

void NextWeek(benchmark::State& state) {
  LargeStory story;
  story.Open();
  auto screen = story.world.ActiveScene().InChildren<WeekSelect>();
  for (auto _ : state) {
    screen->NextWeek();
    story.world.Frame(1 / 60.f);
  }
}
BENCHMARK(NextWeek)->Unit(benchmark::kMillisecond);

}  // namespace
