/*
 * Follows a target with a spring and compares where its value stands after the same time at
 * different frame rates. After() plays one run from rest; the tests check that runs agree and that
 * the motion has the right shape.
 */
#include "engine/motion/spring.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The weight after this long, on a spring whose far end moves from 0 to 10 within a fifth of a second.
float After(double seconds, int rate, float stiffness, float damping) {
  Spring spring;
  float target = 0;
  for (int i = 1; i <= std::lround(seconds * rate); ++i) {
    // The target climbs evenly and stops at 10: at 60 frames a second, frame 6 gives 0.1 / 0.2,
    // thus 5.
    float next = 10 * std::min(1.f, float(i) / float(rate) / 0.2f);
    // Follow gets the old and the new target, so it knows how the far end moved within the frame.
    spring.Follow(target, next, 1.f / float(rate), stiffness, damping);
    target = next;
  }
  return spring.value;
}

}  // namespace

TEST(Spring, AnswersTheSameAtEveryFrameRate) {
  struct Case {
    const char* name;
    // Without a mass, swinging stops at a damping of twice the root of the stiffness: 2 * 8 = 16
    // for 64.
    float stiffness, damping;
  } cases[] = {{"hair", 60, 6}, {"just stopped", 64, 16}, {"in honey", 60, 40}, {"a steel wire", 1e5f, 10}};
  for (auto& c : cases)
    for (double seconds : {0.2, 0.3, 0.5, 1.0})
      for (int rate : {60, 120, 240})
        EXPECT_NEAR(After(seconds, rate, c.stiffness, c.damping), After(seconds, 30, c.stiffness, c.damping),
                    0.05f)
            << c.name << " after " << seconds << " s at " << rate;
}

TEST(Spring, LagsSwingsOutAndSettles) {
  EXPECT_LT(After(0.2, 60, 60, 6), 7);
  EXPECT_GT(After(0.5, 60, 60, 6), 10.5f);
  EXPECT_NEAR(After(4, 60, 60, 6), 10, 0.01f);
  EXPECT_NEAR(After(4, 1, 1e6f, 1000), 10, 0.01f) << "not even a frame of a second makes it fly off";
}
