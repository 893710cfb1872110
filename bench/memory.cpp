// What the game holds in memory, in megabytes, each after some seconds. The software driver counts, with its
// code and all pictures; a graphics card keeps these for itself. Needs the content: cmake --build
// build/content
#include <benchmark/benchmark.h>

#include "engine/driver/console.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "megabytes_in_use.h"
#include "paced_game.h"
#include "play/game_controller.h"
#include "play/play_commands.h"

using namespace quorvel;

namespace {

constexpr double most = 250;

void Measure(benchmark::State& state, const std::function<void()>& go, const std::function<bool()>& isThere) {
  LogCapture quiet;
  PacedGame();
  for (auto _ : state) {
    go();
    LongestFrame(isThere, 8);
    state.SetIterationTime(0);
    const double held = state.counters["megabytes"] = MegabytesInUse();
    if (held > most) state.SkipWithError(("it holds " + std::to_string(int(held)) + " megabytes").c_str());
  }
}

void InMenu(benchmark::State& state) {
  Measure(
      state, [] { Scenes::Load("ModeSelect5"); }, [] { return Scenes::ActiveName() == "ModeSelect5"; });
}

void InSong(benchmark::State& state, const std::string& song) {
  const auto play = [song] {
    AddPlayCommands();
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // nobody taps through the dialogues
    Console::Run("play " + song);
  };
  Measure(state, play, [] { return GameController::THIS && GameController::THIS->isPlaying(); });
}

void Once(benchmark::internal::Benchmark* one) { one->UseManualTime()->Iterations(1); }
BENCHMARK(InMenu)->Apply(Once);
BENCHMARK_CAPTURE(InSong, salt_and_sparks, "salt-and-sparks")->Apply(Once);
BENCHMARK_CAPTURE(InSong, every_lamp_in_town, "every-lamp-in-town")->Apply(Once);  // changes its scenery
BENCHMARK(InMenu)->Name("InMenuAgain")->Apply(Once);

}  // namespace
