// Whatever goes on moving allocates nothing.
#include "counted_memory.h"
#include "engine/motion/animator.h"
#include "engine/motion/particles.h"
#include "motion_stage.h"

using namespace engine;

class MotionRest : public MotionStage {};

TEST_F(MotionRest, AllocatesNothing) {
  Write("lamp.animator.json", R"({"clips": {
    "Swing": {"length": 0.1, "loop": true, "parts": {"": {"rotation": [[0, 0], [0.1, 10]]}}, "events": [[0.05, "creak"]]}}})");
  auto rig = std::make_shared<Rig>();
  rig->bones.resize(5);
  for (auto& bone : rig->bones) bone.stiffness = 60, bone.damping = 6;
  rig->poses.resize(1);
  rig->clips.resize(1);
  rig->clips[0].name = "Idle";
  rig->clips[0].length = 0.1f;
  rig->clips[0].loop = true;
  // The clip points back to the rig that holds it, so the rig has to live as long as the clip is
  // played.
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

  // These 0.16 s are longer than one 0.1 s pass of the tweens and clips, so memory that a first
  // pass takes is taken before the counting begins.
  Frames(10, 0.016f);
  std::size_t before = allocations;
  // Another 1.6 s hold about sixteen passes, so the turn from one pass to the next, with its calls
  // and events, is measured too.
  Frames(100, 0.016f);
  EXPECT_EQ(allocations - before, 0u);
}
