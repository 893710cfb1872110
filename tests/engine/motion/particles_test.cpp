/*
 * Counts the particles alive after a given time. The tests build an emitter with one fixed life,
 * run it through the stage's frames and ask Alive(), so the expected numbers follow from rate,
 * bursts and life, not from the frame length.
 */
#include "engine/motion/particles.h"

#include "motion_stage.h"

using namespace engine;

namespace {

class ParticlesTest : public MotionStage {
 protected:
  Particles& Make(std::function<void(Particles&)> setUp) {
    return Object::Make("sparks").Add<Particles>([&](Particles& p) {
      // With both values equal the count can be worked out: a rate of 100 for 0.5 s keeps 50
      // alive.
      p.life = {0.5f, 0.5f};
      setUp(p);
    });
  }
};

}  // namespace

TEST_F(ParticlesTest, ComeByRateAndBurstWhateverTheFrames) {
  struct Case {
    const char* name;
    std::function<void(Particles&)> setUp;
    float seconds;
    int alive;
  } cases[] = {
      {"a steady stream", [](Particles& p) { p.rate = 100; }, 2, 50},
      {"one burst", [](Particles& p) { p.rate = 0, p.bursts.resize(1), p.loop = false; }, 0.4f, 10},
      {"which dies", [](Particles& p) { p.rate = 0, p.bursts.resize(1), p.loop = false; }, 0.6f, 0},
      {"a burst each round", [](Particles& p) { p.rate = 0, p.bursts.resize(1), p.length = 0.3f; }, 1, 20},
      {"never more than the limit", [](Particles& p) { p.rate = 1000, p.limit = 20; }, 1, 20},
  };
  for (auto& c : cases)
    for (float step : {0.01f, 0.05f, 0.1f}) {
      Particles& particles = Make(c.setUp);
      Frames(int(std::lround(c.seconds / step)), step);
      // The allowance is a whole-number division: 2 for the stream of 50, but 0 for 10 and 20,
      // which have to be exact.
      EXPECT_NEAR(particles.Alive(), c.alive, c.alive / 25) << c.name << " in steps of " << step;
    }
}

TEST_F(ParticlesTest, StopLetsThemFadeAndClearDoesNot) {
  Particles& particles = Make([](Particles& p) { p.rate = 100; });
  Frames(10);
  particles.Stop();
  // Of about 50 some 30 are left after 0.2 s; the 0.4 s that follow exceed the life of 0.5 s.
  Frames(2);
  EXPECT_GT(particles.Alive(), 10);
  Frames(4);
  EXPECT_EQ(particles.Alive(), 0);
  particles.Play();
  Frames(3);
  particles.Clear();
  EXPECT_EQ(particles.Alive(), 0);
}
