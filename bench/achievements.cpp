// How long a result waits for achievements. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>

#include <filesystem>

#include "achievements/achievement_event_handler.h"
#include "catalogue/level_controller.h"
#include "engine/assets/assets.h"
#include "engine/driver/engine.h"

using namespace quorvel;

namespace {

// A player who has collected none of 500, of the kinds that ours are.
class Collector {
 public:
  Collector() {
    Object::Make("Catalogue").Add<LevelController>();
    const auto own = Assets::Load<AchievementCollection>("achievements/AchievementCollection");
    for (int i = 0; i < 500; ++i) {
      const auto copies = FromJson<AchievementCollection>(ToJson(*own))->allAchievements;
      collection->allAchievements.push_back(copies[std::size_t(i) % copies.size()]);
      collection->allAchievements.back()->id += std::to_string(i);
    }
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
  Engine engine_{{.headless = true, .data = home_, .seed = 1, .content = {"assets", "build/content"}}};
};

void CheckWonSong(benchmark::State& state) {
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

}  // namespace
