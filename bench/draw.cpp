// What a frame's picture costs: collecting, sorting and joining quads, and laying out text.
// OpenGL runs in software on machines without a display, so figures for the whole picture are upper bounds.
#include <benchmark/benchmark.h>

#include "engine/draw/camera.h"
#include "engine/draw/label.h"
#include "engine/draw/renderer.h"
#include "engine/draw/scene_painter.h"
#include "engine/draw/show.h"
#include "engine/draw/sprite.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

// Small sprites of so many textures in turn, spread over the screen.
struct Crowd {
  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();

  Crowd(int sprites, int textures) {
    std::vector<PicturePtr> pictures;
    for (int i = 0; i < textures; ++i)
      pictures.push_back(Picture::Of(std::make_shared<Texture>(Bitmap(32, 32))));
    for (int i = 0; i < sprites; ++i) {
      Object& object = Object::Make("sprite");
      object.position = Vec3(float(i % 50) * 0.2f - 5, float(i / 50) * 0.4f - 8);
      object.Add<Sprite>().picture = pictures[std::size_t(i * 7 % textures)];
    }
  }
};

// Our own share: walking the tree and collecting the quads.
void CollectSprites(benchmark::State& state) {
  Crowd crowd(2000, 8);
  auto target = Texture::Target(64, 64);
  ScenePainter painter(Renderer::The());
  for (auto _ : state) {
    painter.Paint(crowd.camera, *target);
    state.PauseTiming();
    Renderer::The().Render(*target);
    state.ResumeTiming();
  }
}
BENCHMARK(CollectSprites)->Unit(benchmark::kMicrosecond);

// With sorting, joining and the driver. The target is tiny, so that filling pixels does not count.
void DrawSprites(benchmark::State& state) {
  Crowd crowd(2000, int(state.range(0)));
  Renderer& renderer = Renderer::The();
  auto target = Texture::Target(64, 64);
  ScenePainter painter(renderer);
  renderer.drawn = {};
  for (auto _ : state) {
    painter.Paint(crowd.camera, *target);
    renderer.Render(*target);
  }
  state.counters["calls"] = benchmark::Counter(renderer.drawn.calls, benchmark::Counter::kAvgIterations);
}
BENCHMARK(DrawSprites)->ArgName("textures")->Arg(1)->Arg(8)->Arg(16)->Unit(benchmark::kMicrosecond);

void WholePicture(benchmark::State& state) {
  Crowd crowd(2000, 8);
  for (auto _ : state) benchmark::DoNotOptimize(Photograph());
}
BENCHMARK(WholePicture)->Unit(benchmark::kMillisecond);

void LayOutText(benchmark::State& state, const char* text, float outline, float width) {
  FontFiles files;
  files.files = {"CherryBomb-Regular.otf", "NotoSansCJK-Bold.ttc"};
  Font font(files);
  TextStyle style;
  style.outline = outline;
  if (outline > 0) style.shadow = {0, -4};
  TextLayout layout;
  for (auto _ : state) LayOut(layout, font, text, style, width, 1);
}
BENCHMARK_CAPTURE(LayOutText, counter, "123456", 0, 0);
BENCHMARK_CAPTURE(LayOutText, counter with outline and shadow, "123456", 4, 0);
BENCHMARK_CAPTURE(LayOutText, a paragraph,
                  "The lamps of the town burn only while somebody sings. Each evening a child challenges a "
                  "neighbour to a duel, and the harbour lights up again.",
                  0, 600);

}  // namespace
