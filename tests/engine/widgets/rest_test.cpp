// Widgets that nobody touches need no memory, and no more than that for finding what lies under a finger.

#include "counted_memory.h"
#include "engine/widgets/button.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/flow.h"
#include "engine/widgets/slider.h"
#include "stage.h"

namespace engine {
namespace {

TEST_F(WidgetTest, AtRestNothingIsAllocated) {
  Flow& flow = Put<Flow>("flow", {0, 0, 1000, 1000});
  for (int i = 0; i < 20; ++i) Put<Button>("button", {0, 0, 40, 40}, &flow.Owner());
  Put<Slider>("slider", {0, 1000, 400, 40});
  Frame(3);
  std::size_t before = allocations;
  for (int i = 0; i < 100; ++i) {
    Frame();
    Fingers::Hit({500, 500});
  }
  EXPECT_EQ(allocations - before, 0u);
}

}  // namespace
}  // namespace engine
