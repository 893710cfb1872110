// What a singer of many animated pictures costs: 40 of them, each of 370 x 455 pixels and 31 frames.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <thread>

#include "engine/assets/assets.h"
#include "engine/assets/memory.h"
#include "engine/draw/camera.h"
#include "engine/draw/show.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "engine/store/files.h"
#include "megabytes_in_use.h"
#include "stage/character_gif.h"

using namespace quorvel;

namespace {

// Measures how long a character with forty GIF poses takes to load, how much memory that adds, and
// what its frames cost while it sings. Stage writes the pictures to a temporary folder, makes that
// an asset root, and owns the mixer and the world. Its Load steps frames until the loading routine
// has ended.
constexpr int pictures = 40;

class Stage {
 public:
  Stage() {
    PrepareMemory();
    Assets::AddRoot("assets");
    Assets::AddRoot("build/content");
    Assets::AddRoot(folder_);
    const std::string film = Assets::Read("characters/wicklet/Idle.gif");
    for (int i = 0; i < pictures; ++i) WriteFile(folder_ / ("picture" + std::to_string(i) + ".gif"), film);
  }
  // This body runs before the members are destroyed, so the world and the mixer still exist while
  // the assets are reset.
  ~Stage() {
    Assets::Reset();
    std::filesystem::remove_all(folder_);
  }
  CharacterGif& Load() {
    CharacterGif& singer = *Templates::Instantiate("characters/gif").Get<CharacterGif>();
    for (int i = 0; i < pictures; ++i) {
      GifAnimation& pose = singer.characterData.animations.emplace_back();
      // Names lag the files by one: picture0 is Idle, picture1 is Sing0 and picture39 is Sing38.
      pose.name = i == 0 ? "Idle" : "Sing" + std::to_string(i - 1);
      pose.url = "picture" + std::to_string(i) + ".gif";
    }
    for (const RoutineHandle loading = singer.Run(singer.LoadCharacterResource()); loading;) Frame();
    return singer;
  }
  void Frame() {
    // The pause leaves time to other threads. It counts in LoadSinger's real time, but hardly in
    // SingNotes' processor time.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    world.Frame(1 / 60.f);
  }

  Mixer mixer;
  World world;

 private:
  std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "bench-own-singer";
};

void LoadSinger(benchmark::State& state) {
  Stage stage;
  double most = 0;
  for (auto _ : state) {
    const double before = MegabytesInUse();
    CharacterGif& singer = stage.Load();
    // Memory is compared after loading has ended, so a peak on the way doesn't show. The largest
    // growth of the five rounds is kept.
    most = std::max(most, MegabytesInUse() - before);
    singer.Owner().DestroyNow();
    stage.Frame();
  }
  state.counters["MB"] = most;
}
BENCHMARK(LoadSinger)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

// All threads count, also the one that unpacks the pictures. A note comes every quarter of a second.
void SingNotes(benchmark::State& state) {
  Stage stage;
  CharacterGif* singer = state.range(0) ? &stage.Load() : nullptr;
  int frame = 0;
  for (auto _ : state) {
    // Fifteen frames are a quarter of a second: frame 0 sings 0, frame 45 sings 3, and frame 60
    // starts over at 0.
    if (singer && frame % 15 == 0) singer->Sing(frame / 15 % 4);
    stage.Frame();
    ++frame;
  }
}
BENCHMARK(SingNotes)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(600);

}  // namespace
