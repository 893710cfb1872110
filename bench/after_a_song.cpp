// From the tap on "Next song" or "Once more" to the first picture of the countdown, in real time, as somebody
// sees it who has looked at the result for a moment. `longest` is the frame that held up the picture most.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "catalogue/level_controller.h"
#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "hud/game_result_scene_controller.h"
#include "play/game_controller.h"

using namespace quorvel;

namespace {

using Clock = std::chrono::steady_clock;
double Since(Clock::time_point start) { return std::chrono::duration<double>(Clock::now() - start).count(); }

// A program has one window.
Engine& Game() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  static Engine& engine = *new Engine({.data = std::filesystem::temp_directory_path() / "bench-after-a-song",
                                       .seed = 1,
                                       .content = {"assets", "build/content"}});
  if (!LevelController::ins) Object::Make("LevelController").Add<LevelController>();
  return engine;
}

void GoOn(benchmark::State& state, void (GameResultSceneController::*way)()) {
  LogCapture quiet;
  Engine& engine = Game();
  double longest = 0;
  for (auto _ : state) {
    LevelController::ins->StartGame(GameMode::FreePlay, "salt-and-sparks", false);
    Scenes::Load("Game");
    do engine.NextFrame();
    while (!GameController::THIS->isPlaying());
    GameController::THIS->EndSong();
    while (Scenes::ActiveName() != "GameResult") engine.NextFrame();
    for (int frame = 0; frame < 180; ++frame) engine.NextFrame();

    const auto tap = Clock::now();
    (*GameResultSceneController::ins.*way)();
    while (!GameController::THIS || !GameController::THIS->flow.isGameStarted) {
      const auto before = Clock::now();
      engine.NextFrame();
      longest = std::max(longest, Since(before));
    }
    engine.NextFrame();
    state.SetIterationTime(Since(tap));
  }
  state.counters["longest"] = longest * 1000;
}
BENCHMARK_CAPTURE(GoOn, next, &GameResultSceneController::OnBtnNextClick)
    ->UseManualTime()
    ->Iterations(3)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(GoOn, once_more, &GameResultSceneController::ReplayLevel)
    ->UseManualTime()
    ->Iterations(3)
    ->Unit(benchmark::kMillisecond);

}  // namespace
