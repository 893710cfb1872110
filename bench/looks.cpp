// A list of 300 singers, each with a face of its own: how long it takes to open, how long the frames last
// while somebody scrolls through it, and what it leaves behind. Without a display nothing is drawn, and all
// is loaded at once. Needs the content: cmake --build build/content
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "engine/store/files.h"
#include "engine/widgets/image.h"
#include "engine/widgets/list_view.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

using Clock = std::chrono::steady_clock;
// In milliseconds, unlike the seconds that SetIterationTime takes.
double Since(Clock::time_point start) {
  return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

constexpr int singers = 300;

// Copies one singer's picture and atlas under 300 names, so that each face is a file of its own,
// and writes the collection that lists them all.
std::filesystem::path MakeSingers() {
  const auto home = std::filesystem::temp_directory_path() / "bench-looks";
  std::filesystem::create_directories(home / "characters/collections");
  std::string all;
  for (int i = 0; i < singers; ++i) {
    const std::string name = "singer" + std::to_string(i);
    // The folder may remain from an earlier run; without overwriting, copy_file would throw on the
    // first file that exists.
    for (const char* part : {".icon.png", ".icon.atlas.json"})
      std::filesystem::copy_file(std::string("build/content/characters/pip") + part,
                                 home / "characters" / (name + part),
                                 std::filesystem::copy_options::overwrite_existing);
    all += std::string(i ? "," : "") + R"({"id": ")" + name + R"(", "iconSprite": "characters/)" + name +
           R"(/icon.neutral", "prefabFolder": "characters"})";
  }
  WriteFile(home / "characters/collections/boyfriends.json", R"({"collection": [)" + all + "]}");
  return home;
}

// The singers are written before the engine starts, on the first call only. Later calls, and later
// repetitions, get the same engine.
Engine& TheGame() {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  static const auto home = MakeSingers();
  static Engine engine({.headless = !std::getenv("DISPLAY"),
                        .data = home / "data",
                        .seed = 1,
                        .content = {home, "assets", "build/content"}});
  return engine;
}

// The second number counts resident pages. At 4096 bytes each, 25,000 pages give 102.4 megabytes
// of a million bytes.
double Megabytes() {
  std::ifstream file("/proc/self/statm");
  double size = 0, resident = 0;
  file >> size >> resident;
  return resident * 4096 / 1e6;
}

// Only images on objects named "Picture" count. With no such image the answer is also true, so a
// frame has to run before the first question.
bool AllFacesShow(const ListView& list) {
  const auto faces = list.Owner().AllInChildren<Image>();
  return std::ranges::all_of(faces,
                             [](auto& face) { return face->Owner().name != "Picture" || face->picture; });
}

void Look(int frames) {
  for (int frame = 0; frame < frames; ++frame) TheGame().NextFrame();
}

void ListOfSingers(benchmark::State& state) {
  LogCapture quiet;
  TheGame();
  Scenes::Load("ModeSelect5");
  Look(180);
  for (auto _ : state) {
    const double before = Megabytes();
    const auto start = Clock::now();
    const Ref<Page> page = Screens::Open("look", "Character");
    const Ref<ListView> list = page->Owner().InChildren<ListView>();
    // The opening lasts until the last of these faces has its picture, with no limit on the
    // frames.
    do TheGame().NextFrame();
    while (!AllFacesShow(*list));
    state.SetIterationTime(Since(start) / 1000);

    double longest = 0, all = 0;
    // Three singers to a row make 100 rows, and thus 600 frames.
    const int rows = singers / 3, framesPerRow = 6;
    for (int frame = 0; frame < rows * framesPerRow; ++frame) {
      const auto began = Clock::now();
      // Moves the content directly, about 48.7 units a frame, or 292 for each row.
      list->content->Owner().position.y += 292.f / framesPerRow;
      TheGame().Step(1 / 60.f);
      longest = std::max(longest, Since(began));
      all += Since(began);
    }
    state.counters["frame"] = all / (rows * framesPerRow);  // ms
    state.counters["longest"] = longest;
    // Taken after the scrolling, so it includes whatever that loaded.
    state.counters["MB open"] = Megabytes() - before;
    Screens::Close();
    // Gives the game 120 frames to let go of things before memory is read again.
    Look(120);
    state.counters["MB closed"] = Megabytes() - before;
  }
}
// The repetitions share one process, so a rise in "MB open" or "MB closed" from one to the next
// shows up.
BENCHMARK(ListOfSingers)->UseManualTime()->Iterations(1)->Repetitions(3)->Unit(benchmark::kMillisecond);

}  // namespace
