#include "catalogue/level_controller.h"
#include "engine/input/keys.h"
#include "engine/objects/scene.h"
#include "screen_test.h"

using namespace quorvel;

namespace {

class Steering : public ScreenTest {
 protected:
  Steering() {
    Scenes::Load("ModeSelect5");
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
    for (const char* button : {"Play", "Songs", "Language", "Choose looks"})
      if ((FindShown(button)->at - ring->at).Length() < 5) return button;
    return "another";
  }
};

}  // namespace

TEST_F(Steering, ArrowsLeadFromButtonToButton) {
  EXPECT_EQ(Chosen(), "");
  std::string way;
  for (int key : {Key::down, Key::down, Key::down, Key::right, Key::right, Key::left, Key::up}) {
    Press(key);
    way += Chosen() + " ";
  }
  EXPECT_EQ(way, "Play Songs Language Choose looks Choose looks Language Songs ");
  TapAt({20, 20});  // a finger knows its own way
  EXPECT_EQ(Chosen(), "");
}

TEST_F(Steering, APadDoesWhatAFingerDoes) {
  constexpr int main = 0, back = 1, down = 12;
  for (int button : {down, down, down, main}) PressPad(button);
  EXPECT_TRUE(IsTextShown("Deutsch"));
  EXPECT_EQ(Chosen(), "another");  // what the popup covers is out of reach
  PressPad(back);
  EXPECT_FALSE(IsTextShown("Deutsch"));
}
