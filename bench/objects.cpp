// What the engine's core costs: frames, copies of templates, searches, records.
#include <benchmark/benchmark.h>

#include "engine/objects/json.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

// Times the object core with Google Benchmark: world frames, copies of a template tree, a search
// without a hit, and JSON both ways. Two small components and two records are the load. Each
// benchmark builds its world or chart ahead of the timed loop, so that setup stays out of the
// figures.
class Mover : public Component {
 public:
  void Frame() override { ++frames; }
  Routine Blink() {
    for (;;) co_await NextFrame();
  }
  Ref<Object> target;
  std::string title = "a mover";
  float speed = 1;
  int frames = 0;
  FIELDS(Mover, Component, target, title, speed)
};
REGISTER(Mover)

class Follower : public Component {
 public:
  void LateFrame() override { ++frames; }
  Ref<Mover> leader;
  std::vector<float> steps{1, 2, 3};
  int frames = 0;
  FIELDS(Follower, Component, leader, steps)
};
REGISTER(Follower)

// A frame of 2,000 objects with 4,000 components, and so many routines.
void Frame(benchmark::State& state) {
  World world;
  for (int i = 0; i < 2000; ++i) {
    Object& object = Object::Make("object");
    Mover& mover = object.Add<Mover>();
    object.Add<Follower>();
    // Blink never returns, so with Arg(500) the first 500 movers keep a waiting routine through
    // every timed frame; with Arg(0) there are none.
    if (i < state.range(0)) mover.Run(mover.Blink());
  }
  for (auto _ : state) world.Frame(0.016f);
}
BENCHMARK(Frame)->Arg(0)->Arg(500)->Unit(benchmark::kMicrosecond);

// A copy of 10 objects with 20 components that refer to each other; made active and destroyed again.
void CopyTemplate(benchmark::State& state) {
  World world;
  Object& root = Object::Make("root", &world.Templates());
  Object* parent = &root;
  for (int i = 0; i < 10; ++i) {
    // Part 0 is the root itself. Multiples of 3 hang under the root, others under the part before:
    // 1 holds 2, then 3 holds 4, which holds 5.
    if (i) parent = &Object::Make("part", i % 3 ? parent : &root);
    Mover& mover = parent->Add<Mover>();
    mover.target = root;
    parent->Add<Follower>().leader = mover;
  }
  int copies = 0;
  for (auto _ : state) {
    Object::Copy(root, state.range(0) ? &world.ActiveScene() : &world.Templates());
    // Copies pile up for 100 rounds and are then removed with the clock stopped, so the place they
    // land in doesn't grow without end.
    if (++copies % 100) continue;
    state.PauseTiming();
    for (Object* place : {&world.ActiveScene(), &world.Templates()})
      for (auto children = place->Children(); Object * child : children)
        if (child != &root) child->DestroyNow();
    world.Frame(0.016f);
    state.ResumeTiming();
  }
}
BENCHMARK(CopyTemplate)->ArgName("active")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FindAmong2000(benchmark::State& state) {
  World world;
  for (int i = 0; i < 2000; ++i) Object::Make("object").Add<Mover>();
  // No object here has a Follower, so no early hit can cut the search short.
  for (auto _ : state) benchmark::DoNotOptimize(world.Find<Follower>());
}
BENCHMARK(FindAmong2000)->Unit(benchmark::kMicrosecond);

struct Note : Record {
  float time = 0;
  int lane = 0;
  std::string kind = "normal";
  FIELDS(Note, Record, time, lane, kind)
};
struct Chart : Record {
  std::vector<Note> notes;
  FIELDS(Chart, Record, notes)
};

void ReadChartOf1000Notes(benchmark::State& state) {
  Chart chart;
  chart.notes.resize(1000);
  // The text is made once, ahead of the loop, so only the reading is timed.
  std::string text = ToJson(chart);
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<Chart>(text));
}
BENCHMARK(ReadChartOf1000Notes)->Unit(benchmark::kMicrosecond);

void WriteChartOf1000Notes(benchmark::State& state) {
  Chart chart;
  chart.notes.resize(1000);
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(chart));
}
BENCHMARK(WriteChartOf1000Notes)->Unit(benchmark::kMicrosecond);

}  // namespace
