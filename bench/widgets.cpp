// How long it takes to find what lies under a finger, and to fill a long list.
#include <benchmark/benchmark.h>

#include "engine/draw/screen.h"
#include "engine/objects/world.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/flow.h"
#include "engine/widgets/list_view.h"

using namespace engine;

// Builds trees of widgets and times hit tests, resting frames and list reloads on them. Each
// benchmark makes its own World and canvas first and fills the canvas before the timed loop,
// mostly through Rectangle, which hangs a sized object under a parent and returns its
// RectTransform, so that callers reach the object with Owner.
static RectTransform& Rectangle(Object& parent, Vec2 at, Vec2 size) {
  Object& object = Object::Make("widget", &parent);
  object.position = at;
  auto& rect = object.Add<RectTransform>();
  rect.sizeDelta = size;
  return rect;
}

// 20 panels with 49 things each: pictures and buttons.
static void HitAmong1000(benchmark::State& state) {
  World world;
  Object& canvas = Object::Make("canvas").Add<Canvas>().Owner();
  // Panels stand 80 apart and are 70 high, things 20 apart and 18 wide, so neighbours don't
  // overlap. With its panel, each group has 50 pictures, which makes 1000; the odd k add 24
  // buttons to each panel.
  for (int i = 0; i < 20; ++i) {
    Object& panel = Rectangle(canvas, {0, float(i) * 80 - 800}, {1000, 70}).Owner();
    panel.Add<Image>();
    for (int k = 0; k < 49; ++k) {
      Object& thing = Rectangle(panel, {float(k) * 20 - 480, 0}, {18, 60}).Owner();
      thing.Add<Image>();
      if (k % 2) thing.Add<Button>();
    }
  }
  // One frame runs outside the loop, so that the hits don't pay for what it does.
  world.Frame(1 / 60.f);
  for (auto _ : state) benchmark::DoNotOptimize(Fingers::Hit({540, 165}));
}
BENCHMARK(HitAmong1000)->Unit(benchmark::kMicrosecond);

// A long settings page, where every height follows from what stands inside: 10 sections of 10 rows of 3
// things.
static void HitInNestedFlows(benchmark::State& state) {
  World world;
  Object& canvas = Object::Make("canvas").Add<Canvas>().Owner();
  // The return type has to be written out: without it the lambda would return an Object by value
  // instead of a reference to the one in the tree.
  auto flow = [](Object& parent, Way way) -> Object& {
    Flow& made = Object::Make("flow", &parent).Add<Flow>();
    made.way = way;
    made.fitWidth = made.fitHeight = true;
    return made.Owner();
  };
  Object& page = flow(canvas, Way::column);
  // Makes 300 pictures inside 111 flows: the page, 10 sections and 100 rows. No frame runs before
  // the first hit, unlike in HitAmong1000.
  for (int i = 0; i < 10; ++i) {
    Object& section = flow(page, Way::column);
    for (int k = 0; k < 10; ++k) {
      Object& row = flow(section, Way::row);
      for (int n = 0; n < 3; ++n) Rectangle(row, {}, {100, 15}).Owner().Add<Image>();
    }
  }
  for (auto _ : state) benchmark::DoNotOptimize(Fingers::Hit({540, 960}));
}
BENCHMARK(HitInNestedFlows)->Unit(benchmark::kMicrosecond);

static void FrameOf1000AtRest(benchmark::State& state) {
  World world;
  Object& canvas = Object::Make("canvas").Add<Canvas>().Owner();
  // Things are 18 wide but only 1 apart, so they overlap heavily. Nothing is changed between the
  // frames.
  for (int i = 0; i < 1000; ++i) {
    Object& thing = Rectangle(canvas, {float(i), 0}, {18, 60}).Owner();
    thing.Add<Image>();
    thing.Add<Button>();
  }
  for (auto _ : state) world.Frame(1 / 60.f);
}
BENCHMARK(FrameOf1000AtRest)->Unit(benchmark::kMicrosecond);

namespace {
// Mixes two row heights: rows 0, 3, 6 and so on take the 140 high model, the others the 90 high
// one. The models are made along with Rows, so Reload1000Rows constructs it after the World.
struct Rows : ListView::Source {
  int Count() override { return 1000; }
  const Object& Model(int row) override { return row % 3 ? song : week; }
  void Bind(Object& cell, int row) override { cell.layer = row & 1; }

  static Object& Template(float height) {
    Object& made = Rectangle(Object::Make("template"), {}, {900, height}).Owner();
    made.Add<Image>();
    return made;
  }
  Object &song = Template(90), &week = Template(140);
};
}  // namespace

static void Reload1000Rows(benchmark::State& state) {
  World world;
  Object& canvas = Object::Make("canvas").Add<Canvas>().Owner();
  Rows rows;
  ListView& list = Rectangle(canvas, {}, {900, 1000}).Owner().Add<ListView>();
  list.SetSource(&rows);
  for (auto _ : state) list.Reload(false);
}
BENCHMARK(Reload1000Rows)->Unit(benchmark::kMicrosecond);
