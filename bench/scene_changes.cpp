// The longest frame on the way from one scene or screen to the next, until all of it is shown. One that takes
// longer than a picture stays on the display is seen as a stumble. Most of it is the software driver, which
// clears the memory of a large picture at once: 8 ms, but 50 where a busy system has no pages at hand.
// Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/assets/prepare.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "paced_game.h"
#include "play/game_controller.h"
#include "play/hits.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

SceneController& Here() { return *World::The().ActiveScene().Get<SceneController>(); }
bool IsIn(const std::string& scene) { return Scenes::ActiveName() == scene && !Here().IsLeaving(); }

void Begin() {
  PacedGame();
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // nobody taps through the dialogues
  Scenes::Load("Home");
  LongestFrame([] { return IsIn("Home"); }, 2);
}

void LongestOfWay(benchmark::State& state, const std::function<void()>& go,
                  const std::function<bool()>& isThere, int secondsAfter = 2) {
  LogCapture quiet;
  if (!Engine::Runs()) Begin();
  for (auto _ : state) {
    const int waits = HeavyAsset::waits;
    Here().After(0, go);  // in the next frame
    const double longest = LongestFrame(isThere, secondsAfter);
    state.SetIterationTime(longest);
    state.counters["waits"] = HeavyAsset::waits - waits;
    if (HeavyAsset::waits > waits) state.SkipWithError("a frame waited for what was still being loaded");
    if (longest > 1 / 60.) state.SkipWithError("a frame took longer than a sixtieth of a second");
  }
}

// Each begins where the one before has led.
void ToScene(benchmark::State& state, const std::string& scene) {
  LongestOfWay(
      state, [scene] { Here().LoadScene(scene); }, [scene] { return IsIn(scene); });
}

void ToScreen(benchmark::State& state, const std::string& screen) {
  LongestOfWay(
      state, [screen] { Screens::Open(screen); }, Screens::IsAnyOpen);
  Screens::Close();
}

void ToSong(benchmark::State& state, const std::string& song) {
  const auto sing = [song] {
    const auto& level = *LevelController::ins;
    const Play play = level.MakePlay(level.songs.GetSong(song), GameMode::FreePlay, Difficulty::normal);
    Here().Run(Here().LoadGameSceneWithSong({.play = play}));
  };
  LongestOfWay(state, sing, [] { return GameController::THIS && GameController::THIS->isPlaying(); });
}

// With the first achievements, and the grade that is stamped on it.
void ToResult(benchmark::State& state) {
  GameController::THIS->hits.AutoPlay();
  LongestFrame([] { return true; }, 10);
  LongestOfWay(
      state, [] { GameController::THIS->EndSong(); }, [] { return IsIn("GameResult"); }, 6);
}

void Once(benchmark::internal::Benchmark* one) {
  one->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(ToScene, menu, "ModeSelect5")->Apply(Once);
BENCHMARK_CAPTURE(ToScreen, weeks, "weeks")->Apply(Once);
BENCHMARK_CAPTURE(ToScreen, songs, "songs")->Apply(Once);
BENCHMARK_CAPTURE(ToScreen, shop, "shop")->Apply(Once);
BENCHMARK_CAPTURE(ToSong, salt_and_sparks, "salt-and-sparks")->Apply(Once);
BENCHMARK(ToResult)->Apply(Once);
BENCHMARK_CAPTURE(ToScene, menu_again, "ModeSelect5")->Apply(Once);

}  // namespace
