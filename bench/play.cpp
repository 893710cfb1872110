// What the frames of a song cost. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>
#include <time.h>

#include <array>
#include <filesystem>

#include "battle/fight/battle_commands.h"
#include "engine/draw/screen.h"
#include "engine/draw/show.h"
#include "engine/draw/window.h"
#include "engine/driver/console.h"
#include "engine/driver/engine.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "online/client/server_commands.h"
#include "play/play_commands.h"
#include "play/scroll_speed.h"
#include "stage/music_controller.h"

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

const auto home = std::filesystem::temp_directory_path() / "quorvel-bench-play";
const Options withoutDisplay{
    .headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}};

// Of our own rules alone: nothing is drawn.
void FrameWithNotesAlive(benchmark::State& state) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  Engine engine(withoutDisplay);
  AddPlayCommands();
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // nobody taps through the dialogues
  Console::Run("play salt-and-sparks");
  engine.Step(1 / 60.f);
  LaneGameController& game = *LaneGameController::THIS;
  while (!game.musicController->levelData) engine.Step(1 / 60.f);  // its sounds are being decoded
  FillChart(*game.musicController->levelData, int(state.range(0)));
  game.speed.ChangeSpeed(2);  // slowly, so that all of them are on their way at once
  while (game.GetCurrentTimePlay() < 11.5f) engine.Step(1 / 60.f);
  for (auto _ : state) engine.Step(1e-5f);  // short frames, so that none of them arrives
  if (!game.isPlaying()) state.SkipWithError("the song has ended");
  state.counters["alive"] = double(game.notes.Alive().size());
  std::filesystem::remove_all(home);
}
BENCHMARK(FrameWithNotesAlive)->Arg(0)->Arg(500)->Unit(benchmark::kMicrosecond);

double ProcessorTime() {  // of this thread, in seconds: others may keep the machine busy
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

constexpr int tilt = 11;  // its place in the list

// A frame of the busiest second of a song that is played without a mistake, drawing calls included. `at` is
// the second of the song. The picture is tiny, since OpenGL may run in software here.
void BusiestSecond(benchmark::State& state, const std::string& song) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  constexpr std::size_t frames = 60;
  for (auto _ : state) {
    Engine engine(withoutDisplay);
    Window::OpenHidden();
    Screen::The().SetWindow({54, 96});
    auto frame = [&] {
      const double before = ProcessorTime();
      engine.Step(1.f / frames);
      DrawFrame();
      return ProcessorTime() - before;
    };
    AddPlayCommands();
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // nobody taps through the dialogues
    const bool isBattle = song.ends_with("live");            // whose foe tells a score for each of ours
    if (isBattle) {
      AddServerCommands();
      AddBattleCommands();
      Console::Run("company");
    }
    Console::Run((isBattle ? "battle " : "play ") + song);
    const bool hasPlates = song.ends_with("Food");  // one of which has to be opened
    for (int i = 0; i == 0 || !GameController::THIS->isPlaying(); ++i) {
      frame();
      if (hasPlates && i == 4 * frames) GameController::THIS->DebugNextGame(tilt);
    }
    Console::Run("autoplay");
    std::array<double, frames> last{};
    double second = 0, busiest = 0;
    for (std::size_t i = 0; GameController::THIS->isPlaying(); ++i) {
      if (isBattle && i % frames == 0) Console::Run("raise OnFoeEmoji angry");
      const double seconds = frame();
      second += seconds - std::exchange(last[i % frames], seconds);
      if (second <= busiest) continue;
      busiest = second;
      state.counters["at"] = GameController::THIS->GetCurrentTimePlay();
    }
    state.SetIterationTime(busiest / frames);
  }
  std::filesystem::remove_all(home);
}
void Once(benchmark::internal::Benchmark* one) {
  one->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(BusiestSecond, tilt, "tilt hell")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, every_lamp_in_town, "every-lamp-in-town hell")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, shooting, "count-to-thunder hell FreePlayShottingGame")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, ball, "count-to-thunder hell TilesHopFreePlay")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, food_run, "tilt hard Food")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, voice_piano, "tilt hard CharacterTest")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, battle, "tilt hell live")->Apply(Once);
BENCHMARK_CAPTURE(BusiestSecond, solo, "tilt hard CharacterTestV2")->Apply(Once);

}  // namespace
