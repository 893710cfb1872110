// What the game costs while nobody does anything: a paused song and a menu, beside a song that is sung. In
// milliseconds of this thread for each second.
// Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>

#include "hud/game_ui.h"
#include "sung_song.h"

using namespace quorvel;

extern "C" int SDL_GetCurrentDisplayMode(int, SDL_DisplayMode* mode) {
  *mode = {.format = 0, .w = 40, .h = 80, .refresh_rate = 60, .driverdata = nullptr};
  return 0;
}
// A window without a display would look for events a thousand times a second.
extern "C" int SDL_WaitEventTimeout(SDL_Event*, int milliseconds) {
  std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
  return 0;
}

namespace {

double CostOf(double seconds) {
  Engine& engine = Engine::The();
  const auto now = [] {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  };
  const double before = ProcessorTime();
  const double began = now();
  while (now() < began + seconds) engine.NextFrame();
  return (ProcessorTime() - before) / (now() - began);
}

void PausedSong(benchmark::State& state) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  PacedGame();
  Engine::SetFrameRate(60);
  for (auto _ : state) {
    Sing("salt-and-sparks");
    CostOf(2);
    const double sung = CostOf(5);
    dynamic_cast<GameUI&>(*GameController::THIS->gameUI).TogglePause();
    CostOf(3);
    const double paused = CostOf(5);
    state.SetIterationTime(paused);
    state.counters["sung"] = sung * 1000;
    state.counters["paused"] = paused * 1000;
    if (paused > sung / 2) state.SkipWithError("a pause costs more than half of what a song does");
  }
}
BENCHMARK(PausedSong)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
