#include "engine/motion/ease.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Ease, StartsAndEndsExactlyAndNeverJumps) {
  for (int i = 0; i <= int(Ease::inOutFlash); ++i) {
    auto ease = Ease(i);
    EXPECT_EQ(Eased(ease, 0), 0) << i;
    EXPECT_EQ(Eased(ease, 1), 1) << i;
    float before = 0;
    for (float t = 0; t <= 1; t += 1 / 1024.f) {
      float now = Eased(ease, t);
      EXPECT_NEAR(now, before, 0.05f) << i << " at " << t;
      before = now;
    }
  }
}

TEST(Ease, KeepsItsCharacter) {
  struct Case {
    Ease ease;
    float time, part;
  } cases[] = {
      {Ease::linear, 0.3f, 0.3f},     {Ease::standard, 0.5f, 0.75f},    {Ease::inQuad, 0.5f, 0.25f},
      {Ease::outCubic, 0.5f, 0.875f}, {Ease::inOutQuint, 0.5f, 0.5f},   {Ease::outBack, 0.6f, 1.0994f},
      {Ease::inBack, 0.4f, -0.0994f}, {Ease::outBounce, 0.5f, 0.7656f}, {Ease::flash, 0.5f, 0.5f},
  };
  for (auto& c : cases) EXPECT_NEAR(Eased(c.ease, c.time), c.part, 1e-3f) << int(c.ease);
}

TEST(Ease, IsFoundByNameOrNumber) {
  struct Case {
    const char* name;
    Ease ease;
  } cases[] = {{"outBack", Ease::outBack},
               {"OUTQUAD", Ease::outQuad},
               {"Linear", Ease::linear},
               {"6", Ease::outQuad},
               {"InOutFlash", Ease::inOutFlash},
               {"", Ease::linear},
               {"wobble", Ease::linear},
               {"99", Ease::linear},
               {"0", Ease::linear},
               {"outBac", Ease::linear}};
  for (auto& c : cases) EXPECT_EQ(EaseNamed(c.name), c.ease) << c.name;
}
