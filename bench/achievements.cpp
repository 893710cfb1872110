// How long a result waits for achievements. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>

#include "achievements/achievement_event_handler.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/assets/assets.h"
#include "engine/driver/engine.h"
#include "engine/objects/scene.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

// 500 of the kinds that ours are.
Achievements Many() {
  // Builds 500 separate achievements from the real collection by turning it into JSON once and
  // parsing that text until there are enough. The loaded collection must hold at least one
  // achievement, or the loop never ends.
  Achievements many;
  const std::string own = ToJson(*Assets::Load<AchievementCollection>("achievements/AchievementCollection"));
  while (many.size() < 500) {
    // Parsed afresh each round, because the list holds pointers: inserting one parsed list twice
    // would repeat the same objects, and the loop below would then lengthen one id several times.
    const auto copies = FromJson<AchievementCollection>(own)->allAchievements;
    many.insert(many.end(), copies.begin(), copies.end());
  }
  // The position tells copies of one achievement apart, since they all start with the same id.
  for (std::size_t i = 0; i < many.size(); ++i) many[i]->id += std::to_string(i);
  // Whole rounds can overshoot: with 30 achievements, 17 rounds make 510, and the last 10 go.
  many.resize(500);
  return many;
}

// A player who has collected none of them.
class Collector {
 public:
  // All members are initialised before this body runs, so the engine is already up when the
  // component is made.
  Collector() {
    Object::Make("Catalogue").Add<LevelController>();
    collection->allAchievements = Many();
    auto& level = *LevelController::ins;
    level.SetGameMode(GameMode::StoryMode);
    outcome->play = {.song = level.songs.GetSong("dear-duchess"), .mode = GameMode::StoryMode};
    outcome->card.missCount = 99;
    outcome->topPercent = 50;
  }
  ~Collector() { std::filesystem::remove_all(home_); }

  std::shared_ptr<AchievementCollection> collection = std::make_shared<AchievementCollection>();
  PlayOutcomePtr outcome = std::make_shared<PlayOutcome>();

 private:
  const std::filesystem::path home_ = std::filesystem::temp_directory_path() / "quorvel-bench-achievements";
  // Has to stay below home_: members are initialised in the order of their declaration, and this
  // one reads the path.
  Engine engine_{{.headless = true, .data = home_, .seed = 1, .content = {"assets", "build/content"}}};
};

void CheckWonSong(benchmark::State& state) {
  // Player and activity are made once, before the loop, so that only the check against all 500 is
  // timed.
  const Collector player;
  const FinishedSongActivity song(player.outcome);
  for (auto _ : state) benchmark::DoNotOptimize(player.collection->CheckActivity(song));
}
BENCHMARK(CheckWonSong)->Unit(benchmark::kMicrosecond);

void CheckStageAction(benchmark::State& state) {
  const Collector player;
  const ActionEventActivity action("bell", {});
  for (auto _ : state) benchmark::DoNotOptimize(player.collection->CheckActivity(action));
}
BENCHMARK(CheckStageAction)->Unit(benchmark::kMicrosecond);

// A menu without a window; only the work of the frame is measured.
struct Menu {
  Menu() {
    Scenes::Load("ModeSelect5");
    Frames(60);
    // Here the list is replaced within the loaded object itself, while Collector fills a
    // collection of its own.
    collection = Assets::Load<AchievementCollection>("achievements/AchievementCollection");
    collection->allAchievements = Many();
  }
  ~Menu() { std::filesystem::remove_all(home); }
  void Frames(int frames) {
    while (frames--) engine.Step(1 / 60.f);
  }

  // The process id keeps two runs at the same time out of each other's folder. The engine reads
  // this path, so it is declared after it.
  const std::filesystem::path home =
      std::filesystem::temp_directory_path() / fmt::format("quorvel-bench-{}", getpid());
  Engine engine{{.headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}}};
  std::shared_ptr<AchievementCollection> collection;
};

void OpenList(benchmark::State& state) {
  Menu menu;
  for (auto _ : state) {
    Screens::Open("achievements");
    menu.Frames(1);
    state.PauseTiming();
    if (!Screens::IsAnyOpen()) state.SkipWithError("no achievement shows");
    Screens::Close();
    // A second of game time, untimed, so that the next opening starts from a menu at rest.
    menu.Frames(60);
    state.ResumeTiming();
  }
}
// The count is fixed because each iteration drags 60 untimed frames along, which a count chosen
// from the measured time would not take into account.
BENCHMARK(OpenList)->Unit(benchmark::kMillisecond)->Iterations(10);

// One song that completes them all, with the rewards of each.
void CompleteAll(benchmark::State& state) {
  Menu menu;
  auto& handler = Object::Make("Achievements").Add<AchievementEventHandler>([&menu](auto& made) {
    SetField(made.Class(), &made, "achievementCollection", std::static_pointer_cast<Asset>(menu.collection));
  });
  const auto outcome = std::make_shared<PlayOutcome>();
  outcome->play = {.song = LevelController::ins->songs.GetSong("dear-duchess"), .mode = GameMode::StoryMode};
  const FinishedSongActivity song(outcome);
  for (auto _ : state) {
    state.PauseTiming();
    // Without filters the one song suits every achievement. The id grows with each iteration, as
    // in x7+, then x7++, so that what the last one completed is not met again under the same id.
    for (auto& achievement : menu.collection->allAchievements) {
      achievement->filters.clear();
      achievement->id += "+";
    }
    state.ResumeTiming();
    // Processor time of the whole process, so waiting does not count. The limit is a sixtieth of a
    // second, about 16.7 ms.
    const std::clock_t before = std::clock();
    handler.Handle(song);
    menu.Frames(1);
    if (std::clock() - before > CLOCKS_PER_SEC / 60) state.SkipWithError("their rewards hold up a frame");
  }
  // Guards against a good figure from a handler that did nothing.
  if (!menu.collection->allAchievements.back()->Collected()) state.SkipWithError("none was completed");
}
BENCHMARK(CompleteAll)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
