#include "play/steering.h"

#include "core/values/setting_controller.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

constexpr int ticks = 720;  // a second: every frame rate below divides it
struct Moment {
  int tick;
  InputEvent what;
};

// A finger that slides evenly, which is told 120 times in a second.
std::vector<Moment> Swipe(int finger, int from, int to, float x, float toX) {
  std::vector<Moment> events{{from, {.kind = InputEvent::down, .id = finger, .position = {x, 960}}}};
  for (int tick = from + 6; tick <= to; tick += 6) {
    const float at = x + (toX - x) * float(tick - from) / float(to - from);
    events.push_back({tick, {.kind = InputEvent::move, .id = finger, .position = {at, 960}}});
  }
  events.push_back({to, {.kind = InputEvent::up, .id = finger, .position = {toX, 960}}});
  return events;
}

class SteeringTest : public ScreenTest {
 protected:
  SteeringTest() {
    SettingController::IsControllerEnabled = true;
    Input::The().Feed({.kind = InputEvent::padCame, .id = 1, .name = "Xbox pad"});
    JOV::GameInputManager::Instance();
    Frame();
    Frame();
  }
  // Where something is after each sixth of a second that stands on a lane at once, 1000 apart, and goes with
  // a finger.
  std::vector<int> Path(const std::vector<Moment>& events, int rate) {
    Steering steering;
    std::vector<int> path;
    float x = 0;
    auto next = events.begin();
    const double start = Input::Now();
    for (int tick = 0; tick <= ticks * 2 / 3; tick += ticks / rate) {
      for (; next != events.end() && next->tick <= tick; ++next) {
        InputEvent event = next->what;
        event.time = start + double(next->tick) / ticks;
        Input::The().Feed(event);
      }
      Input::The().BeginFrame(start + double(tick) / ticks);
      world.Frame(1 / float(rate));
      steering.Frame();
      if (steering.lane) x = 1000 * float(*steering.lane);
      x += steering.moved.x;
      if (tick > 0 && tick % (ticks / 6) == 0) path.push_back(int(std::lround(x)));
    }
    return path;
  }
};

}  // namespace

TEST_F(SteeringTest, LeadsTheSameWayAtAnyFrameRate) {
  using E = InputEvent;
  std::vector<Moment> thumbs = Swipe(1, 10, 250, 300, 540);
  std::ranges::copy(Swipe(2, 210, 330, 900, 780), std::back_inserter(thumbs));
  std::ranges::stable_sort(thumbs, {}, &Moment::tick);
  const auto stick = [](const char* axis, float value) {
    return E{.kind = E::axis, .name = axis, .value = value};
  };
  struct {
    const char* hands;
    std::vector<Moment> events;
    std::vector<int> path;
  } cases[] = {
      {"a finger or the mouse", Swipe(0, 10, 250, 300, 540), {108, 228, 240, 240}},
      {"a flick", Swipe(0, 10, 20, 300, 540), {240, 240, 240, 240}},
      {"two thumbs in turn", thumbs, {108, 198, 120, 120}},
      {"a key while another is held",
       {{10, {E::keyDown, 276}}, {130, {E::keyDown, 275}}, {250, {E::keyUp, 275}}, {370, {E::keyUp, 276}}},
       {0, 3000, 0, 0}},
      {"two keys within a frame, the last one counts",
       {{121, {E::keyDown, 275}}, {124, {E::keyDown, 274}}, {130, {E::keyUp, 275}}, {131, {E::keyUp, 274}}},
       {0, 1000, 1000, 1000}},
      {"buttons of a pad", {{10, {E::buttonDown, 11}}, {20, {E::buttonUp, 11}}}, {2000, 2000, 2000, 2000}},
      {"a stick that turns",
       {{10, stick("Horizontal", 1)},
        {130, stick("Vertical", 0.8f)},
        {140, stick("Horizontal", 0)},
        {250, stick("Vertical", 0)}},
       {3000, 2000, 2000, 2000}},
  };
  for (auto& [hands, events, path] : cases)
    for (int rate : {30, 60, 144}) EXPECT_EQ(Path(events, rate), path) << hands << " at " << rate;
}

TEST_F(SteeringTest, IsNotMovedByFingersOnButtons) {
  Object& button = Object::Make("button", &Object::Make("canvas").Add<Canvas>().Owner());
  button.Add<RectTransform>().sizeDelta = {100, 100};
  button.Add<Button>();
  Frame();
  EXPECT_EQ(Path(Swipe(0, 10, 250, 540, 780), 60), (std::vector{0, 0, 0, 0}));
  EXPECT_EQ(Path(Swipe(0, 10, 250, 300, 540), 60).back(), 240);  // beside it
}
