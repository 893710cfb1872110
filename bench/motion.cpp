// What a frame costs when much moves. A song-play scene has about this much of each.
#include <benchmark/benchmark.h>

#include "engine/draw/scene_painter.h"
#include "engine/motion/animator.h"
#include "engine/motion/particles.h"
#include "engine/objects/world.h"

using namespace engine;

static void Frames(benchmark::State& state, World& world) {
  // One frame goes ahead untimed, so that first-time work does not count.
  world.Frame(1 / 60.f);
  for (auto _ : state) world.Frame(1 / 60.f);
}

// Takes the quads, as the renderer would.
class Sink : public ScenePainter {
 public:
  Sink() : ScenePainter(Renderer::The()) {}
  void Tiles(const Texture*, const Placement& at, const Rect&, std::span<const Tile>, const Color&) override {
    // Adding up a coordinate gives the drawing a result that is used, which keeps the compiler
    // from dropping the work.
    sum += at.x;
  }
  float sum = 0;
};
static void Draw(benchmark::State& state, Visual& visual) {
  Sink sink;
  for (auto _ : state) visual.Draw(sink);
  benchmark::DoNotOptimize(sink.sum);
}

static void TweenFrames(benchmark::State& state) {
  World world;
  for (int i = 0; i < state.range(0); ++i)
    MoveTo(Object::Make("note"), {100, 100}, 1).With(Ease::inOutSine).ThereAndBack();
  Frames(state, world);
}
BENCHMARK(TweenFrames)->Arg(1000)->Unit(benchmark::kMicrosecond);

static void TweenStarts(benchmark::State& state) {
  World world;
  Object& note = Object::Make("note");
  for (auto _ : state) {
    MoveTo(note, {100, 100}, 1);
    Tweens::Stop(note);
    // A frame of no length gives the world its turn after each stop without moving time on. Its
    // cost is part of the figure.
    world.Frame(0);
  }
}
BENCHMARK(TweenStarts);

// A chain of parts like a character's: all move, two swing, something always plays on top.
static RigPtr MakeRig(int parts) {
  auto rig = std::make_shared<Rig>();
  for (int i = 0; i < parts; ++i) {
    Rig::Bone bone;
    bone.name = std::to_string(i);
    // Whole-number division: parts 0 to 3 get -1 and so no parent, 4 to 7 hang on part 0, 8 to 11
    // on part 1. A parent always comes before its children.
    bone.parent = i / 4 - 1;
    bone.tip = {0, 100};
    // The comma puts both assignments under the condition, so only the last two parts swing.
    if (i >= parts - 2) bone.stiffness = 60, bone.damping = 6;
    rig->bones.push_back(bone);
    rig->layers.push_back({i, false, {{{0, 0, 100, 100}, {0, 0, 1, 1}}}, {0, 0, 100, 100}});
  }
  for (float turn : {0.f, 20.f}) {
    Rig::Pose pose;
    for (int i = 0; i < parts; ++i) pose.moves.push_back({i, {turn}});
    rig->poses.push_back(pose);
  }
  for (const char* name : {"Idle", "breathe"}) {
    Rig::Clip clip;
    clip.name = name;
    clip.length = 1;
    clip.loop = true;
    // A plain pointer back to the owner; a shared one would keep the rig alive for ever.
    clip.rig = rig.get();
    // Ends on the value it starts with, so the loop has no jump.
    clip.keys = {{0, 0, Ease::inOutSine}, {0.5f, 1, Ease::inOutSine}, {1, 0, Ease::linear}};
    rig->clips.push_back(clip);
  }
  // Taken after the last push_back, since a growing vector moves its elements and would leave this
  // pointer dangling.
  rig->always = {&rig->clips[1]};
  return rig;
}

static void FigureFrames(benchmark::State& state) {
  World world;
  RigPtr rig = MakeRig(20);
  for (int i = 0; i < state.range(0); ++i) {
    Object& singer = Object::Make("singer");
    // All singers share one rig, and each has it before its Animator is added.
    singer.Add<Figure>([&](Figure& figure) { figure.rig = rig; });
    singer.Add<Animator>();
  }
  Frames(state, world);
}
BENCHMARK(FigureFrames)->Arg(10)->Unit(benchmark::kMicrosecond);

static Particles& MakeSparks(int count) {
  return Object::Make("sparks").Add<Particles>([&](Particles& p) {
    p.limit = count;
    // At 100,000 a second, 2000 sparks take 0.02 s, which is more than one frame and less than
    // two. The limit then decides how many are alive.
    p.rate = 1e5f;
    p.life = {0.5f, 1};
    p.gravity = {0, -10};
    p.sizes = {{0, 0}, {0.2f, 1}, {1, 0}};
  });
}
static void ParticleFrames(benchmark::State& state) {
  World world;
  Particles& sparks = MakeSparks(int(state.range(0)));
  Frames(state, world);
  state.counters["alive"] = sparks.Alive();
}
BENCHMARK(ParticleFrames)->Arg(2000)->Unit(benchmark::kMicrosecond);

static void ParticleDrawing(benchmark::State& state) {
  World world;
  Particles& sparks = MakeSparks(int(state.range(0)));
  // Long enough for 10,000 sparks, five times the limit, so that one frame can fill it before
  // drawing is timed.
  world.Frame(0.1f);
  Draw(state, sparks);
}
BENCHMARK(ParticleDrawing)->Arg(2000)->Unit(benchmark::kMicrosecond);
