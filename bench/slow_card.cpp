// How many pictures a second a song keeps on a graphics card that needs 10 ms for each, in a driver that
// draws inside the call that shows the picture. The display takes sixty a second. Needs the content: cmake
// --build build/content
#include <benchmark/benchmark.h>

#include <cmath>

#include "sung_song.h"

using namespace quorvel;

namespace {
constexpr int refreshRate = 60;
constexpr double drawing = 0.010;
int pictures = 0;

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
void SleepUntil(double moment) { std::this_thread::sleep_for(std::chrono::duration<double>(moment - Now())); }
}  // namespace

// The engine calls these in place of the window's.
extern "C" int SDL_GetCurrentDisplayMode(int, SDL_DisplayMode* mode) {
  *mode = {.format = 0, .w = 40, .h = 80, .refresh_rate = refreshRate, .driverdata = nullptr};
  return 0;
}
extern "C" void SDL_GL_SwapWindow(SDL_Window*) {
  const double drawn = Now() + drawing;
  SleepUntil(std::ceil(drawn * refreshRate) / refreshRate);
  ++pictures;
}

namespace {

void SongOnASlowCard(benchmark::State& state) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  Engine& engine = PacedGame();
  for (auto _ : state) {
    Sing("salt-and-sparks");
    const auto play = [&](double seconds) {
      pictures = 0;
      for (const double began = Now(); Now() < began + seconds;) engine.NextFrame();
      return pictures / seconds;
    };
    play(2);  // until the engine knows this card
    const double rate = play(10);
    state.SetIterationTime(1 / rate);
    state.counters["pictures a second"] = rate;
    if (rate < 58) state.SkipWithError("a slow card shows fewer pictures than it could");
  }
}
BENCHMARK(SongOnASlowCard)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
