// What it costs to load drawings. The first picture of a scene waits for all of its atlases.
#include <benchmark/benchmark.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/assets/assets.h"
#include "engine/assets/memory.h"
#include "engine/draw/atlas.h"
#include "engine/draw/camera.h"
#include "engine/draw/show.h"
#include "engine/draw/sprite.h"
#include "engine/media/pictures.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

// An atlas of so many pixels along each side: soft colours with sharp edges, as our drawings have them.
class Drawing {
 public:
  explicit Drawing(int side) {
    PrepareMemory();
    std::filesystem::create_directories(folder_);
    Bitmap picture(side, side);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x) {
        std::uint8_t* pixel = picture.At(x, y);
        bool paper = std::hypot(x % 200 - 100, y % 200 - 100) < 90;
        pixel[0] = std::uint8_t(x * 255 / side);
        pixel[1] = std::uint8_t(y * 255 / side);
        pixel[2] = 160;
        pixel[3] = paper ? 255 : 0;
      }
    std::ofstream(folder_ / "drawing.png", std::ios::binary) << EncodePng(picture);
    std::ofstream(folder_ / "drawing.atlas.json")
        << R"({"texture": "drawing.png", "parts": [{"name": "all", "rect": [0, 0, 100, 100]}]})";
    Forget();
  }
  void Forget() const {
    Assets::Reset();
    Assets::AddRoot(folder_);
  }
  ~Drawing() {
    Assets::Reset();
    std::filesystem::remove_all(folder_);
  }

 private:
  std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "bench-drawing";
};

void LoadAtlas(benchmark::State& state) {
  Drawing drawing(int(state.range(0)));
  for (auto _ : state) {
    benchmark::DoNotOptimize(Assets::Load<Atlas>("drawing"));
    drawing.Forget();
  }
}
BENCHMARK(LoadAtlas)->ArgName("side")->Arg(1024)->Arg(2048)->Unit(benchmark::kMillisecond);

// With handing it to the graphics card, and the picture itself.
void LoadAndShowAtlas(benchmark::State& state) {
  Drawing drawing(int(state.range(0)));
  World world;
  Object::Make("camera").Add<Camera>();
  auto& sprite = Object::Make("sprite").Add<Sprite>();
  for (auto _ : state) {
    sprite.picture = Assets::Load<Picture>("drawing/all");
    benchmark::DoNotOptimize(Photograph());
    sprite.picture = nullptr;
    drawing.Forget();
  }
}
BENCHMARK(LoadAndShowAtlas)->ArgName("side")->Arg(1024)->Arg(2048)->Unit(benchmark::kMillisecond);

}  // namespace
