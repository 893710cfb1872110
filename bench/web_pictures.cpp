// How smoothly a list of pictures from the web is scrolled: the first time, and when they are on the device.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "../tests/scratch_folder.h"
#include "core/quorvel.h"
#include "engine/media/pictures.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/web/web.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/late_picture.h"
#include "engine/widgets/list_view.h"
#include "server/local_server.h"

using namespace engine;

namespace {

// Writes 500 generated PNG files, serves them from a local server and scrolls a list over them at
// a steady pace. Faces hands the list one model cell and points each bound cell at the file of its
// row. Scroll builds its own world and web client each time and reports through counters, since
// the benchmark's own time also contains the sleeping and any warm-up scroll.
constexpr int pictures = 500;

struct Faces : ListView::Source {
  explicit Faces(std::string server) : server(std::move(server)) {
    face.SetActive(false);
    face.Add<RectTransform>().sizeDelta = {1000, 200};
    face.Add<Image>();
  }
  int Count() override { return pictures; }
  const Object& Model(int) override { return face; }
  void Bind(Object& cell, int row) override {
    LatePicture::Show(*cell.Get<Image>(), server + "/" + std::to_string(row) + ".png");
  }
  const std::string server;
  Object& face = Object::Make("face");
};

// 256 pixels wide, and as hard to pack as a drawing.
std::string Face(int number) {
  Bitmap face(256, 256);
  for (int y = 0; y < face.height; ++y)
    for (int x = 0; x < face.width; ++x)
      for (int part = 0; part < 4; ++part)
        face.At(x, y)[part] = std::uint8_t(part == 3 ? 255 : (x / 8 * y / 8 + number) * (part + 1));
  return EncodePng(face);
}

// From the first to the last one in ten seconds, at 60 frames a second.
void Scroll(benchmark::State& state, const std::string& url) {
  using Clock = std::chrono::steady_clock;
  World world;
  WebClient web;
  Object& canvas = Object::Make("canvas").Add<Canvas>().Owner();
  Object& place = Object::Make("list", &canvas);
  place.Add<RectTransform>().sizeDelta = {1000, 1800};
  Faces faces(url);
  ListView& list = place.Add<ListView>();
  list.SetSource(&faces);

  std::vector<double> frames;
  int seen = 0, shown = 0;
  for (int frame = 0; frame < 600; ++frame) {
    const auto begin = Clock::now();
    // Goes from 1 down: frame 300 gives 0.5, and frame 599 gives 1/600, just short of 0.
    list.SetPart({0, 1 - float(frame) / 600});
    web.Frame();
    world.Frame(1 / 60.f);
    // Taken before the counting and the sleep below, so a frame's time holds only the work of
    // list, web and world.
    frames.push_back(std::chrono::duration<double, std::milli>(Clock::now() - begin).count());
    // Counts rows per frame: one that stays in view for 90 frames counts 90 times. The percentage
    // therefore tells how much of the viewing time had a picture.
    for (int row = list.First(); row <= list.Last(); ++row, ++seen)
      shown += list.Cell(row) && list.Cell(row)->Get<Image>()->picture;
    std::this_thread::sleep_until(begin + std::chrono::microseconds(16667));
  }
  // Once sorted, an index is a rank: of 600 frames, 300 is the median and 594 the slowest
  // hundredth.
  std::ranges::sort(frames);
  state.counters["usual_ms"] = frames[frames.size() / 2];
  state.counters["slow_ms"] = frames[frames.size() * 99 / 100];
  state.counters["worst_ms"] = frames.back();
  state.counters["shown_%"] = 100.0 * shown / std::max(seen, 1);
}

}  // namespace

static void ScrollPicturesOfTheWeb(benchmark::State& state) {
  ScratchFolder home;
  for (int i = 0; i < pictures; ++i) WriteFile(home / "server" / (std::to_string(i) + ".png"), Face(i));
  backend::LocalServer server({.content = home / "server"});
  Preferences preferences(home);
  SetDataFolder(home / "player");
  for (auto _ : state) {
    // This scroll's counters are overwritten by the next one, so with the argument 1 only the
    // second scroll is reported.
    if (state.range(0)) Scroll(state, server.Url());  // they are kept
    Scroll(state, server.Url());
  }
  const std::filesystem::recursive_directory_iterator kept(home / "player"), end;
  state.counters["kept"] =
      double(std::count_if(kept, end, [](auto& file) { return file.is_regular_file(); }));
  SetDataFolder({});
}
BENCHMARK(ScrollPicturesOfTheWeb)->ArgName("kept")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kSecond);
