// Which widget gets which finger.
#include <algorithm>

#include "engine/draw/group.h"
#include "engine/widgets/button.h"
#include "engine/widgets/collider.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "stage.h"

namespace engine {
namespace {

class TouchTest : public WidgetTest {
 protected:
  Button& PutButton(const std::string& name, Rect area, Object* parent = nullptr) {
    Button& button = Put<Button>(name, area, parent);
    button.onTap.Add(button, [this, name] { taps += name + " "; });
    return button;
  }
  std::string Taps() { return std::exchange(taps, ""); }
  std::string taps;
};

TEST_F(TouchTest, ATapReachesWhatIsDrawnLast) {
  Button& below = PutButton("below", {100, 100, 200, 200});
  Button& above = PutButton("above", {200, 100, 200, 200});
  Put<Image>("picture on it", {0, 0, 50, 50}, &above.Owner());
  Group& group = Put<Group>("holder", {});
  PutButton("in a group", {500, 100, 100, 100}, &group.Owner());
  auto tapAll = [&] {
    for (float x : {150, 250, 350, 550}) Tap({x, 130});
    Tap({150, 301});
    return Taps();
  };
  std::string inGroup = "in a group ";
  EXPECT_EQ(tapAll(), "below above above " + inGroup);
  below.order = 1;
  EXPECT_EQ(tapAll(), "below below above " + inGroup);
  below.touchable = false;
  EXPECT_EQ(tapAll(), "above above " + inGroup);
  above.usable = false;
  group.touchable = false;
  EXPECT_EQ(tapAll(), "");
  above.usable = group.touchable = true;

  Image& shield = Put<Image>("shield", {0, 0, 1080, 1920});
  shield.color.a = 0;
  EXPECT_EQ(tapAll(), "") << "nothing below a popup's shield is tapped";
  shield.Owner().SetActive(false);
  Ref<Canvas> popups = Object::Make("popups").Add<Canvas>([](Canvas& c) { c.depth = 1; });
  PutButton("popup", {0, 0, 1080, 1920}, &popups->Owner());
  EXPECT_EQ(tapAll(), "popup popup popup popup popup ");
}

// 150 pixels are 9 mm on a small phone.
TEST_F(TouchTest, AThumbReachesWhatIsDrawnSmall) {
  PutButton("row", {0, 1000, 1080, 200});
  PutButton("more", {500, 1080, 40, 40});
  PutButton("less", {100, 500, 60, 60});
  PutButton("plus", {200, 500, 60, 60});
  PutButton("large", {100, 200, 400, 200});
  struct {
    Vec2 at;
    std::string taps;
  } cases[] = {
      {{446, 1100}, "more "}, {{440, 1100}, "row "},  // it lies on the row
      {{170, 530}, "less "},  {{190, 530}, "plus "},  // whoever is nearer
      {{130, 570}, "less "},  {{130, 610}, ""},       // and no further than a thumb
      {{130, 395}, "large "}, {{130, 458}, "less "},
  };
  for (auto& [at, taps] : cases) {
    Tap(at);
    EXPECT_EQ(Taps(), taps) << at.x << ", " << at.y;
  }
}

TEST_F(TouchTest, TextsAndSlidersAreTouchedWhereTheyLieOnASmallRow) {
  Object& row = PutButton("row ", {0, 1000, 1080, 124}).Owner();
  auto& text = Put<InputField>("text", {300, 20, 300, 84}, &row);
  auto& slider = Put<Slider>("slider", {700, 20, 300, 84}, &row);
  Tap({450, 1060});
  EXPECT_TRUE(InputField::Current() == &text);
  Tap({850, 1060});
  EXPECT_NEAR(slider.Value(), 0.5f, 0.01f);
  EXPECT_EQ(Taps(), "");
}

TEST_F(TouchTest, ADoubleTapPressesNothingThatOpensBetweenItsHalves) {
  Button& news = PutButton("news", {0, 0, 400, 400});
  Ref<Canvas> screen = Object::Make("screen").Add<Canvas>([](Canvas& c) { c.depth = 1; });
  PutButton("ad", {0, 0, 1080, 1920}, &screen->Owner());
  screen->Owner().SetActive(false);
  news.onTap.Add(news, [&] { screen->Owner().SetActive(true); });
  for (int i = 0; i < 2; ++i) Tap({200, 200});
  EXPECT_EQ(Taps(), "news ");
  Tap({600, 200});
  EXPECT_EQ(Taps(), "ad ") << "meant at once";
  Frame(30);
  for (int i = 0; i < 2; ++i) Tap({200, 200});
  EXPECT_EQ(Taps(), "ad ad ");
}

TEST_F(TouchTest, AFingerBelongsToItsWidgetUntilItLifts) {
  Button& one = PutButton("one", {0, 0, 100, 100});
  PutButton("two", {100, 0, 100, 100});
  struct {
    const char* what;
    Vec2 from, to;
    const char* taps;
  } cases[] = {
      {"lifts where it came down", {50, 50}, {52, 50}, "one "},
      {"slides off", {50, 50}, {150, 50}, ""},
      {"comes from outside", {50, 300}, {50, 50}, ""},
  };
  for (auto& c : cases) {
    Finger(InputEvent::down, c.from);
    Finger(InputEvent::move, c.to);
    EXPECT_EQ(one.IsPressed(), std::string(c.taps) == "one ") << c.what;
    Finger(InputEvent::up, c.to);
    EXPECT_EQ(Taps(), c.taps) << c.what;
  }
  Finger(InputEvent::down, {50, 50});
  one.Owner().SetActive(false);
  one.Owner().SetActive(true);
  EXPECT_FALSE(one.IsPressed());
  Finger(InputEvent::up, {50, 50});
  EXPECT_EQ(Taps(), "") << "was switched off meanwhile";
  Finger(InputEvent::down, {50, 50});
  one.Owner().DestroyNow();
  Finger(InputEvent::up, {50, 50});
  EXPECT_EQ(Taps(), "");
}

TEST_F(TouchTest, TwentyFingersPressTwentyButtons) {
  for (int i = 0; i < 20; ++i) PutButton("b" + std::to_string(i), {50.f * float(i), 0, 50, 50});
  for (auto kind : {InputEvent::down, InputEvent::up}) {
    for (int i = 0; i < 20; ++i)
      Input::The().Feed({.kind = kind, .id = i, .position = {50.f * float(i) + 25, 25}});
    Frame();
  }
  EXPECT_EQ(std::ranges::count(taps, ' '), 20);
  Finger(InputEvent::down, {25, 25}, 3);
  Finger(InputEvent::down, {26, 25}, 4);
  Finger(InputEvent::up, {25, 25}, 3);
  taps.clear();
  Finger(InputEvent::up, {26, 25}, 4);
  EXPECT_EQ(Taps(), "") << "two fingers on one button are one tap";
}

TEST_F(TouchTest, ThingsOnTheStageAreTappedThroughTheCamera) {
  Object::Make("camera").Add<Camera>();  // 10.8 x 19.2 units around the origin
  auto put = [&](const char* name, Vec2 at) -> Collider& {
    Object& object = Object::Make(name);
    object.position = at;
    Collider& collider = object.Add<Collider>();
    collider.onTap.Add(collider, [this, name] { taps += std::string(name) + " "; });
    return collider;
  };
  Collider& box = put("box", {0, 0});
  box.size = {4, 2};
  Collider& ball = put("ball", {2, 0});
  ball.radius = 1;
  auto at = [](float x, float y) { return Vec2(540 + x * 100, 960 + y * 100); };
  for (Vec2 place : {at(-1.9f, 0.9f), at(1.5f, 0), at(2.9f, 0), at(2.9f, 0.9f)}) Tap(place);
  EXPECT_EQ(Taps(), "box ball ball ");
  box.Owner().rotation = 90;
  Tap(at(0.9f, 1.9f));
  EXPECT_EQ(Taps(), "box ");
  Rect bounds = box.Bounds();
  EXPECT_NEAR(bounds.width, 2, 1e-4);
  EXPECT_NEAR(bounds.height, 4, 1e-4);
  box.Owner().rotation = 0;
  ASSERT_EQ(Collider::At({1.5f, 0}).size(), 2);
  EXPECT_EQ(Collider::At({1.5f, 0})[0], &ball);

  PutButton("pause", {0, 0, 1080, 1920});
  Finger(InputEvent::down, at(0, 0));
  EXPECT_TRUE(Fingers::The().Under(0));
  Finger(InputEvent::up, at(0, 0));
  EXPECT_TRUE(Fingers::The().Under(0)) << "as long as the game sees it";
  Frame();
  EXPECT_FALSE(Fingers::The().Under(0));
  EXPECT_EQ(Taps(), "pause ");
}

TEST_F(TouchTest, AScrollViewTakesOverWhoMovesOn) {
  ScrollView& view = Put<ScrollView>("view", {0, 0, 400, 400});
  auto& content = Put<RectTransform>("content", {0, 0, 400, 1000}, &view.Owner());
  PutButton("inside", {0, 600, 400, 400}, &content.Owner());
  Slider& slider = Put<Slider>("slider", {0, 0, 400, 100}, &content.Owner());
  view.content = content;
  view.SetPart({0, 1});
  EXPECT_EQ(content.Owner().position.y, -600);
  Finger(InputEvent::down, {200, 200});
  Finger(InputEvent::move, {200, 210});
  Finger(InputEvent::up, {200, 210});
  EXPECT_EQ(Taps(), "inside ") << "a tap may tremble";
  Drag({200, 200}, {0, 100});
  Frame(10);
  Finger(InputEvent::up, {200, 300});
  EXPECT_EQ(Taps(), "") << "dragged, not tapped";
  EXPECT_NEAR(content.Owner().position.y, -500, 15);
  Drag({200, 200}, {150, 5});
  Finger(InputEvent::up, {350, 205});
  EXPECT_EQ(Taps(), "inside ") << "sideways it does not scroll";

  Tap({200, 450});
  EXPECT_EQ(Taps(), "") << "what it hides is not tapped";
  view.SetPart({0, 0});
  Drag({100, 50}, {100, 300});
  EXPECT_EQ(slider.Value(), 0.5f) << "a slider keeps its finger";
  EXPECT_EQ(view.Part().y, 0);
}

}  // namespace
}  // namespace engine
