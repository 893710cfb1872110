// What a whole frame of a song costs, as a multiple of a bare loop that gives the graphics driver the same
// quads and nothing else. The window is tiny: otherwise the pixels, which a software driver fills in this
// very thread, would hide whatever the game does. Only this thread's own time counts: others may keep the
// machine busy. Needs the content: cmake --build build/content
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <dlfcn.h>

#include <map>
#include <set>

#include "engine/draw/show.h"
#include "engine/draw/window.h"
#include "sung_song.h"

using namespace quorvel;

namespace {

// What the driver was asked for in a frame.
struct Recording {
  bool isOn = false;
  std::vector<std::function<void()>> calls;
  std::set<unsigned> pictures;         // that were drawn into: who draws from them copies
  std::map<unsigned, unsigned> bound;  // textures, by unit
  unsigned unit = 0;

  void Add(std::function<void()> call) {
    if (isOn) calls.push_back(std::move(call));
  }
} recording;

template <class Function>
Function* Real(const char* name) {
  return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

// The engine calls these in place of the driver's.
#define FORWARD(name, parameters, arguments)          \
  extern "C" void name parameters {                   \
    static auto* real = Real<void parameters>(#name); \
    real arguments;                                   \
    recording.Add([=] { real arguments; });           \
  }
FORWARD(glEnable, (unsigned what), (what))
FORWARD(glDisable, (unsigned what), (what))
FORWARD(glUseProgram, (unsigned program), (program))
FORWARD(glUniform1f, (int place, float value), (place, value))
FORWARD(glScissor, (int x, int y, int width, int height), (x, y, width, height))
FORWARD(glColorMask, (std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a), (r, g, b, a))
FORWARD(glStencilFunc, (unsigned test, int value, unsigned mask), (test, value, mask))
FORWARD(glStencilOp, (unsigned fail, unsigned far, unsigned pass), (fail, far, pass))

extern "C" void glActiveTexture(unsigned unit) {
  static auto* real = Real<void(unsigned)>("glActiveTexture");
  real(recording.unit = unit);
  recording.Add([=] { real(unit); });
}
extern "C" void glBindTexture(unsigned kind, unsigned texture) {
  static auto* real = Real<void(unsigned, unsigned)>("glBindTexture");
  real(kind, recording.bound[recording.unit] = texture);
  recording.Add([=] { real(kind, texture); });
}
extern "C" void glFramebufferTexture2D(unsigned target, unsigned place, unsigned kind, unsigned texture,
                                       int level) {
  static auto* real = Real<void(unsigned, unsigned, unsigned, unsigned, int)>("glFramebufferTexture2D");
  real(target, place, kind, texture, level);
  recording.pictures.insert(texture);
}
extern "C" void glBufferData(unsigned buffer, long size, const void* data, unsigned use) {
  static auto* real = Real<void(unsigned, long, const void*, unsigned)>("glBufferData");
  real(buffer, size, data, use);
  const auto* bytes = static_cast<const char*>(data);
  if (recording.isOn)
    recording.Add(
        [=, copy = std::vector<char>(bytes, bytes + size)] { real(buffer, size, copy.data(), use); });
}
extern "C" void glDrawElements(unsigned shape, int count, unsigned type, const void* first) {
  static auto* real = Real<void(unsigned, int, unsigned, const void*)>("glDrawElements");
  real(shape, count, type, first);
  if (!recording.pictures.contains(recording.bound[GL_TEXTURE0]))
    recording.Add([=] { real(shape, count, type, first); });
}

namespace {

double Measured(const std::function<void()>& work) {
  const double before = ProcessorTime();
  work();
  glFinish();  // the driver puts all of it off otherwise
  return ProcessorTime() - before;
}

void DrawBare() {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, int(Window::Pixels().x), int(Window::Pixels().y));
  glDisable(GL_SCISSOR_TEST);
  glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  for (auto& call : recording.calls) call();
  Window::Present();
}

void FrameAgainstABareLoop(benchmark::State& state, const std::string& song) {
  if (!std::filesystem::exists("build/content/maps")) return state.SkipWithError("there are no songs here");
  Engine& engine = PacedGame();
  for (auto _ : state) {
    Sing(song);
    double ours = 0, bare = 0;
    constexpr int frames = 660, first = 60;  // until then it still loads
    for (int i = 0; i < frames; ++i) {
      const double frame = Measured([&] { engine.Step(1 / 60.f); });
      if (i < first) continue;
      recording.calls.clear();
      recording.isOn = true;
      DrawFrame();
      recording.isOn = false;
      glFinish();
      ours += frame;
      bare += Measured(DrawBare);
    }
    state.SetIterationTime(ours / (frames - first));
    state.counters["of bare"] = ours / bare;
    if (ours > 1.5 * bare) state.SkipWithError("the game costs more than half of what drawing does");
  }
}
void Once(benchmark::internal::Benchmark* one) {
  one->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(FrameAgainstABareLoop, salt_and_sparks, "salt-and-sparks")->Apply(Once);
BENCHMARK_CAPTURE(FrameAgainstABareLoop, every_lamp_in_town, "every-lamp-in-town")->Apply(Once);

}  // namespace
