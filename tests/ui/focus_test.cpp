#include "catalogue/level_controller.h"
#include "engine/input/keys.h"
#include "engine/objects/scene.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/rect_transform.h"
#include "engine/widgets/scroll_view.h"
#include "screen_test.h"

using namespace quorvel;

namespace {

// Above two buttons side by side stands a third one, and below them a wide one with a small one in it, a
// field for a name and a last one.
const std::string crossing = R"({"components": [{"type": "SceneController"}], "children": [
  {"name": "Camera", "components": [{"type": "Camera"}]},
  {"extends": "ui/hands", "name": "Hands"},
  {"extends": "ui/screen", "name": "Screen", "children": [{"name": "SafeArea", "children": [
    {"extends": "ui/button", "name": "North", "position": [-250, 400], "components": [{"type": "Opens", "screen": "language"}]},
    {"extends": "ui/button", "name": "West", "position": [-250, 0], "components": [{"type": "Opens", "screen": "language"}]},
    {"extends": "ui/button", "name": "Wide", "position": [-60, -180], "components": [{"type": "RectTransform", "sizeDelta": [900, 120]}],
      "children": [{"extends": "ui/round", "name": "Inner", "position": [350, 4], "components": [{"type": "RectTransform", "sizeDelta": [90, 90]}]}]},
    {"extends": "ui/button", "name": "East", "position": [250, 0], "components": [{"type": "FirstChoice"}]},
    {"extends": "ui/input", "name": "Field", "position": [0, -400]},
    {"extends": "ui/button", "name": "South", "position": [250, -600]}]}]}]})";

// A list with nothing to press, twice as high as one sees, above one whose second button is far down.
const std::string lists = R"({"components": [{"type": "SceneController"}], "children": [
  {"name": "Camera", "components": [{"type": "Camera"}]},
  {"extends": "ui/hands", "name": "Hands"},
  {"extends": "ui/screen", "name": "Screen", "children": [{"name": "SafeArea", "children": [
    {"name": "News", "position": [0, 500], "components": [{"type": "RectTransform", "sizeDelta": [800, 500]}, {"type": "ScrollView", "content": "/Screen/SafeArea/News/Text"}],
      "children": [{"name": "Text", "components": [{"type": "RectTransform", "anchorMin": [0.5, 1], "anchorMax": [0.5, 1], "pivot": [0.5, 1], "sizeDelta": [800, 1000]}]}]},
    {"name": "Road", "position": [0, -300], "components": [{"type": "RectTransform", "sizeDelta": [800, 500]}, {"type": "ScrollView", "content": "/Screen/SafeArea/Road/Stops"}],
      "children": [{"name": "Stops", "components": [{"type": "RectTransform", "anchorMin": [0.5, 1], "anchorMax": [0.5, 1], "pivot": [0.5, 1], "sizeDelta": [800, 1000]}],
        "children": [{"extends": "ui/button", "name": "North", "position": [0, 300]}, {"extends": "ui/button", "name": "West", "position": [0, -100]}]}]},
    {"extends": "ui/button", "name": "South", "position": [0, -700]}]}]}]})";

class Steering : public ScreenTest {
 protected:
  Steering() {
    HaveScene("Crossing");
    WriteFile(home / "scenes/Crossing.json", crossing);
    Scenes::Load("Crossing");
    Play(0.5f);
  }
  void Press(int key) {
    for (auto kind : {InputEvent::keyDown, InputEvent::keyUp}) {
      Input::The().Feed({.kind = kind, .id = key});
      Frame();
    }
    Play(0.5f);
  }
  void PressPad(int button) {
    for (auto kind : {InputEvent::buttonDown, InputEvent::buttonUp}) {
      Input::The().Feed({.kind = kind, .id = button});
      Frame();
    }
    Play(0.5f);
  }
  // The middle of the ring, in steps that are larger than its breath.
  std::string Chosen() {
    auto ring = FindShown("Ring");
    if (!ring) return "";
    for (const char* button : {"North", "West", "East", "Wide", "Inner", "Field", "South"})
      if (auto shown = FindShown(button); shown && (shown->at - ring->at).Length() < 5) return button;
    return "another";
  }
};

}  // namespace

TEST_F(Steering, ArrowsLeadFromButtonToButton) {
  EXPECT_EQ(Chosen(), "");
  std::string way;
  for (int key : {Key::down, Key::left, Key::up, Key::up, Key::down, Key::right, Key::down, Key::right,
                  Key::down, Key::down})
    way += (Press(key), Chosen()) + " ";
  EXPECT_EQ(way, "East West North North West East Wide Inner Field South ")
      << "it begins with the first choice";
  TapAt({20, 20});  // a finger knows its own way
  EXPECT_EQ(Chosen(), "");
}

TEST_F(Steering, ARowLeadsToItsOwnButtonsFirst) {
  Object& south = *FindShown("South")->object;
  south.position = {60, -300};  // nearer than the one in the row
  south.Get<RectTransform>()->sizeDelta = {100, 88};
  for (int key : {Key::down, Key::down}) Press(key);
  ASSERT_EQ(Chosen(), "Wide");
  Press(Key::right);
  EXPECT_EQ(Chosen(), "Inner");
}

TEST_F(Steering, AListIsLeftAtItsEnd) {
  HaveScene("Lists");
  WriteFile(home / "scenes/Lists.json", lists);
  Scenes::Load("Lists");
  Play(0.5f);
  std::string way;
  for (int key : {Key::left, Key::down, Key::down, Key::down, Key::up}) way += (Press(key), Chosen()) + " ";
  EXPECT_EQ(way, "North West West South West ") << "first there is more of it";
  for (int i = 0; i < 3; ++i) Press(Key::up);
  for (int i = 0; i < 2; ++i) Press(Key::down);
  EXPECT_NEAR(FindShown("News")->object->Get<ScrollView>()->Part().y, 0, 0.01)
      << "arrows move what one reads";
  Press(Key::down);
  EXPECT_EQ(Chosen(), "North");
}

TEST_F(Steering, AHeldArrowGoesOn) {
  for (int key : {Key::down, Key::left, Key::up}) Press(key);
  ASSERT_EQ(Chosen(), "North");
  Input::The().Feed({.kind = InputEvent::keyDown, .id = Key::down});
  Play(2);
  EXPECT_EQ(Chosen(), "South");
}

TEST_F(Steering, TheFirstChoiceMayComeLate) {
  Press(Key::down);
  Object& east = *FindShown("East")->object;
  for (bool isThere : {false, true}) {
    east.SetActive(isThere);
    Play(0.1f);
    EXPECT_EQ(Chosen(), isThere ? "East" : "Wide");
  }
}

TEST_F(Steering, APadDoesWhatAFingerDoes) {
  constexpr int main = 0, back = 1, up = 11, down = 12, left = 13;
  for (int button : {left, left, up, main}) PressPad(button);
  EXPECT_TRUE(IsTextShown("Deutsch"));
  EXPECT_EQ(Chosen(), "another");  // what the popup covers is out of reach
  PressPad(back);
  EXPECT_FALSE(IsTextShown("Deutsch"));
  EXPECT_EQ(Chosen(), "North") << "one comes back to where one was";
  for (int button : {down, main, back, up, main, back}) PressPad(button);
  EXPECT_EQ(Chosen(), "North") << "not to where one was before";
}

TEST_F(Steering, TheRingGoesWithWhatASearchTakesAway) {
  Press(Key::down);
  const Ref<Object> east = FindShown("East")->object;
  FindShown("Field")->object->Get<InputField>()->Edit();
  Play(0.1f);
  EXPECT_EQ(Chosen(), "East");
  east->SetActive(false);
  Play(0.1f);
  EXPECT_EQ(Chosen(), "");
}

TEST_F(Steering, KeysThatWriteATextPressNoButtonUntilAnArrowLeadsOn) {
  for (int key : {Key::left, Key::left, Key::up}) Press(key);
  ASSERT_EQ(Chosen(), "North");
  for (int key : {Key::enter, Key::down}) {
    Tap("Field");
    Press(Key::left);
    EXPECT_TRUE(InputField::Current()) << "sideways the arrows move in the text";
    Press(key);
    EXPECT_FALSE(IsTextShown("Deutsch"));
    EXPECT_FALSE(InputField::Current());
  }
  EXPECT_EQ(Chosen(), "South");
}
