// What a frame of a song costs, without drawing it.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <thread>

#include "engine/driver/console.h"
#include "engine/driver/engine.h"
#include "engine/widgets/shown.h"
#include "hud/game_result_scene_controller.h"
#include "play/game_controller.h"
#include "play/play_commands.h"

using namespace quorvel;

namespace {

// So many notes of both sides that come to the line within three seconds.
void FillChart(LevelData& chart, int count) {
  const float first = 12;
  chart.boxes.clear();
  for (int i = 0; i < count; ++i) {
    auto note = std::make_shared<BoxBaseData>();
    note->note_id = i % 4;
    note->mustHitSection = i % 8 < 4;
    note->start_time = first + 3 * float(i) / float(count);
    chart.boxes.push_back(note);
  }
  chart.numNote = count;
}

// Needs the content: cmake --build build/content
void FrameWithNotesAlive(benchmark::State& state) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  const auto home = std::filesystem::temp_directory_path() / "quorvel-bench-play";
  Engine engine({.headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}});
  AddPlayCommands();
  Console::Run("play salt-and-sparks");
  for (int i = 0; i < 3; ++i) engine.Step(1 / 60.f);
  GameController& game = *GameController::THIS;
  FillChart(*game.musicController->levelData, int(state.range(0)));
  game.notes.ChangeSpeed(2);  // slowly, so that all of them are on their way at once
  while (game.GetCurrentTimePlay() < 11.5f) engine.Step(1 / 60.f);
  for (auto _ : state) engine.Step(1e-5f);  // short frames, so that none of them arrives
  if (!game.isPlaying()) state.SkipWithError("the song has ended");
  state.counters["alive"] = double(game.notes.Alive().size());
  std::filesystem::remove_all(home);
}
BENCHMARK(FrameWithNotesAlive)->Arg(0)->Arg(500)->Unit(benchmark::kMicrosecond);

// As on a screen with 60 pictures a second: a frame that takes longer holds up the next one.
double PlayUntil(Engine& engine, const std::function<bool(double seconds)>& isDone) {
  double passed = 0, last = 1 / 60.;
  while (!isDone(passed)) {
    const auto begin = std::chrono::steady_clock::now();
    engine.Step(float(last));
    const auto end = begin + std::chrono::microseconds(16'667);
    std::this_thread::sleep_until(end);
    last = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    passed += last;
  }
  return passed;
}

// From the tap on "Next song" to the first picture of the countdown, after a result was looked at for so many
// seconds.
void NextSong(benchmark::State& state) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  const auto home = std::filesystem::temp_directory_path() / "quorvel-bench-next";
  Engine engine(
      {.headless = !std::getenv("DISPLAY"), .data = home, .seed = 1, .content = {"assets", "build/content"}});
  AddPlayCommands();
  const char* songs[] = {"salt-and-sparks", "half-past-dusk", "small-hours", "tilt"};
  std::size_t song = 0;
  for (auto _ : state) {
    Console::Run("play " + std::string(songs[song++ % std::size(songs)]));
    PlayUntil(engine, [](double seconds) { return seconds > 1; });
    Console::Run("result 90");
    PlayUntil(engine, [&](double seconds) { return seconds > double(state.range(0)); });
    GameResultSceneController::ins->OnBtnNextClick();
    state.SetIterationTime(PlayUntil(engine, [](double) { return bool(FindShown("Count")); }));
  }
  std::filesystem::remove_all(home);
}
BENCHMARK(NextSong)->Arg(1)->Arg(4)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
