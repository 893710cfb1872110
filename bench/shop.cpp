// What it costs to open the shop, the draws and the calendar of gifts from the menu: the first time, when
// their pictures are still to come, and again. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

Engine& TheGame() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  static const auto home = std::filesystem::temp_directory_path() / "bench-shop";
  static Engine engine({.headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}});
  return engine;
}

void Wait(int frames) {
  for (int i = 0; i < frames; ++i) TheGame().Step(1 / 60.f);
}

void OpenScreen(benchmark::State& state, const char* screen) {
  LogCapture quiet;
  TheGame();
  Scenes::Load("ModeSelect5");
  Wait(60);
  for (auto _ : state) {
    Screens::Open(screen);
    Wait(1);
    state.PauseTiming();
    Screens::Close();
    Wait(30);
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(OpenScreen, first_shop, "shop")->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(OpenScreen, shop, "shop")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, first_draw, "gacha")->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(OpenScreen, first_gifts, "login-bonus")->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
