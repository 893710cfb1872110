// From the tap that begins a song to the first picture of its countdown, in real time and without a display.
// `longest` is the frame that held up what is seen meanwhile most, in milliseconds; `playing` the same for
// the seconds after it, in the main thread's own time. The first song of the list is the longest one we have,
// sung by somebody who has just started the game. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>
#include <time.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "hud/game_result_scene_controller.h"
#include "play/game_controller.h"
#include "play/hits.h"
#include "play/play_flow.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

using Clock = std::chrono::steady_clock;
double Since(Clock::time_point start) { return std::chrono::duration<double>(Clock::now() - start).count(); }

Engine& TheGame() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  static const auto home = std::filesystem::temp_directory_path() / "bench-song-start";
  static Engine engine({.data = home, .seed = 1, .content = {"assets", "build/content"}});
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // nobody taps through the dialogues
  return engine;
}

double ProcessorTime() {  // of this thread, in seconds: others may keep the machine busy
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// Up to its first hits and some more, which bring pictures that nobody has seen yet.
double LongestOfTheSong() {
  double longest = 0;
  GameController::THIS->hits.AutoPlay();
  for (const auto start = Clock::now(); Since(start) < 20;) {
    const double before = ProcessorTime();
    TheGame().NextFrame();
    longest = std::max(longest, ProcessorTime() - before);
  }
  return longest;
}

void Measure(benchmark::State& state, const std::function<void()>& tap) {
  for (int frame = 0; frame < 180; ++frame) TheGame().NextFrame();  // somebody looks around first
  double longest = 0;
  const auto start = Clock::now();
  tap();
  while (!GameController::THIS || !GameController::THIS->flow.isGameStarted) {
    const auto before = Clock::now();
    TheGame().NextFrame();
    longest = std::max(longest, Since(before));
  }
  state.SetIterationTime(Since(start));
  state.counters["longest"] = longest * 1000;
  state.counters["playing"] = LongestOfTheSong() * 1000;
}

void Tap(const std::string& song) {
  auto menu = World::The().Find<SceneController>();
  const auto& level = *LevelController::ins;
  menu->Run(menu->LoadGameSceneWithSong(
      {.play = level.MakePlay(level.songs.GetSong(song), GameMode::FreePlay, Difficulty::normal)}));
}

void FromTheMenu(benchmark::State& state, const std::string& song) {
  LogCapture quiet;
  TheGame();
  for (auto _ : state) {
    Scenes::Load("ModeSelect5");
    Measure(state, [&] { Tap(song); });
  }
}

// The stage of its first song is there already.
void FromItsWeek(benchmark::State& state, const std::string& song) {
  LogCapture quiet;
  TheGame();
  for (auto _ : state) {
    Scenes::Load("ModeSelect5");
    TheGame().NextFrame();
    LevelController::ins->ChooseWeek(LevelController::ins->songs.GetSong(song)->week);
    Screens::Open("weeks");
    Measure(state, [&] { Tap(song); });
  }
}

void FromTheResult(benchmark::State& state, void (GameResultSceneController::*way)()) {
  LogCapture quiet;
  TheGame();
  for (auto _ : state) {
    LevelController::ins->StartGame(GameMode::FreePlay, "salt-and-sparks", false);
    Scenes::Load("Game");
    do TheGame().NextFrame();
    while (!GameController::THIS->isPlaying());
    GameController::THIS->EndSong();
    while (Scenes::ActiveName() != "GameResult") TheGame().NextFrame();
    Measure(state, [way] { (*GameResultSceneController::ins.*way)(); });
  }
}

void Once(benchmark::internal::Benchmark* one) {
  one->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(FromTheMenu, small_hours, "small-hours")->Apply(Once);
BENCHMARK_CAPTURE(FromTheMenu, every_lamp_in_town, "every-lamp-in-town")->Apply(Once);
BENCHMARK_CAPTURE(FromTheMenu, tilt, "tilt")->Apply(Once);
BENCHMARK_CAPTURE(FromItsWeek, small_hours, "small-hours")->Apply(Once);
BENCHMARK_CAPTURE(FromTheResult, next, &GameResultSceneController::OnBtnNextClick)->Apply(Once);
BENCHMARK_CAPTURE(FromTheResult, once_more, &GameResultSceneController::ReplayLevel)->Apply(Once);

}  // namespace
