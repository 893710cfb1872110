// Whatever goes on moving allocates nothing.
#include <cstdlib>
#include <new>

#include "engine/motion/animator.h"
#include "engine/motion/particles.h"
#include "motion_stage.h"

static std::size_t allocations = 0;

void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  ++allocations;
  return std::malloc(size);
}
void* operator new(std::size_t size) {
  if (void* memory = operator new(size, std::nothrow)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

using namespace engine;

class MotionRest : public MotionStage {};

TEST_F(MotionRest, AllocatesNothing) {
  Write("lamp.animator.json", R"({"clips": {
    "Swing": {"length": 0.1, "loop": true, "parts": {"": {"rotation": [[0, 0], [0.1, 10]]}}, "events": [[0.05, "creak"]]}}})");
  auto rig = std::make_shared<Rig>();
  rig->bones.resize(5);
  for (auto& bone : rig->bones) bone.stiffness = 60, bone.damping = 6;
  rig->poses = {{std::vector<Rig::Joint>(5), {}}};
  rig->clips.resize(1);
  rig->clips[0].name = "Idle";
  rig->clips[0].length = 0.1f;
  rig->clips[0].loop = true;
  rig->clips[0].rig = rig.get();
  rig->clips[0].keys = {{0, 0, Ease::linear}};
  rig->always = {&rig->clips[0]};

  MoveXTo(box, 10, 0.1f).ThereAndBack();
  Sequence(box).Then(ScaleTo(box, 2, 0.1f)).And(ShakeTurn(box, 5, 0.1f)).Call([] {}).Loop();
  Object::Make("lamp").Add<Animator>(
      [](Animator& a) { a.controller = Assets::Load<const StateMachine>("lamp"); });
  Object& singer = Object::Make("singer");
  singer.Add<Figure>([&](Figure& figure) { figure.rig = rig; });
  singer.Add<Animator>();
  Object::Make("sparks").Add<Particles>([](Particles& p) { p.rate = 200; });

  Frames(10, 0.016f);
  std::size_t before = allocations;
  Frames(100, 0.016f);
  EXPECT_EQ(allocations - before, 0u);
}
