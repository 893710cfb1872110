// A scene at rest allocates nothing, however many objects, events and routines it has.
#include <gtest/gtest.h>

#include "counted_memory.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

class Waiter : public Component {
 public:
  Event<int> tick;
  int ticks = 0;
  void Created() override {
    tick.Add(this, [this](int by) { ticks += by; });
    Run(Count());
    Run(Sleep());
  }
  void Frame() override { tick(1); }
  Routine Count() {
    for (;;) {
      co_await NextFrame();
      co_await NextFixedStep();
      co_await EndOfFrame();
    }
  }
  Routine Sleep() {
    for (;;) co_await Seconds(0.03f);
  }
  FIELDS(Waiter, Component, tick)
};
REGISTER(Waiter)

TEST(Rest, AllocatesNothing) {
  World world;
  for (int i = 0; i < 20; ++i) Object::Make("waiter").Add<Waiter>();
  world.moving.Add(world.Kept(), [] {});
  for (int i = 0; i < 3; ++i) world.Frame(0.016f);
  std::size_t before = allocations;
  for (int i = 0; i < 100; ++i) world.Frame(0.016f);
  EXPECT_EQ(allocations - before, 0u);
}

}  // namespace
