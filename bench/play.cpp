// What a frame of a song costs, without drawing it.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/driver/console.h"
#include "engine/driver/engine.h"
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
  engine.Step(1 / 60.f);
  GameController& game = *GameController::THIS;
  while (!game.musicController->levelData) engine.Step(1 / 60.f);  // its sounds are being decoded
  FillChart(*game.musicController->levelData, int(state.range(0)));
  game.notes.ChangeSpeed(2);  // slowly, so that all of them are on their way at once
  while (game.GetCurrentTimePlay() < 11.5f) engine.Step(1 / 60.f);
  for (auto _ : state) engine.Step(1e-5f);  // short frames, so that none of them arrives
  if (!game.isPlaying()) state.SkipWithError("the song has ended");
  state.counters["alive"] = double(game.notes.Alive().size());
  std::filesystem::remove_all(home);
}
BENCHMARK(FrameWithNotesAlive)->Arg(0)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
