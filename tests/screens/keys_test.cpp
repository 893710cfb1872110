/*
 * Tests the screen that binds keys and pad controls to the four lanes. Events are fed straight
 * into Input as a device would send them, and On reads the resulting signs from the buttons of a
 * row. A tap on a button makes it wait, and the next fitting key, button or stick push becomes its
 * sign; if another lane had that sign, the two change places.
 */
#include "engine/input/keys.h"
#include "engine/objects/scene.h"
#include "play/game_input_manager.h"
#include "screens/setting_screen.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class KeysTest : public ScreenTest {
 protected:
  KeysTest() {
    Scenes::Load("ModeSelect5");
    Play(0.2f);
    Screens::Open("keys");
    Play(0.5f);
  }
  void Press(InputEvent::Kind down, InputEvent::Kind up, int code) {
    // Press and release get a frame each, so the screen sees them as two separate events.
    for (auto kind : {down, up}) {
      Input::The().Feed({.kind = kind, .id = code});
      Frame();
    }
  }
  void PressKey(int key) { Press(InputEvent::keyDown, InputEvent::keyUp, key); }
  void Push(const std::string& axis, float value) {
    Input::The().Feed({.kind = InputEvent::axis, .name = axis, .value = value});
    Frame();
  }
  static std::string On(const std::string& caps) {  // the four keys of a row
    std::string signs;
    // The sign is the first child of the button. The row must be shown, as the result of the
    // search is used unchecked.
    for (auto lane : {"Left", "Down", "Up", "Right"}) signs += FindShown(caps + lane)->children[0].text + " ";
    return signs;
  }
};

}  // namespace

TEST_F(KeysTest, AnAwaitedKeyShowsChangesPlacesAndDoesNothingElse) {
  EXPECT_EQ(On("Letter") + On("Arrow"), "A S W D ← ↓ ↑ → ");
  Tap("LetterLeft");
  PressKey('d');
  EXPECT_EQ(On("Letter"), "D S W A ");
  Tap("LetterDown");
  // The exchange works across rows too: the arrow goes to the letter row, and the S it displaces
  // lands under Up in the arrow row.
  PressKey(Key::up);
  EXPECT_EQ(On("Letter") + On("Arrow"), "D ↑ W A ← ↓ S → ");
  EXPECT_FALSE(FindShown("Ring")) << "no arrow led to another button";

  Tap("LetterUp");
  // While a button waits, Escape ends just the waiting. With none waiting, as at the end of this
  // test, it closes the screen.
  PressKey(Key::escape);
  EXPECT_EQ(On("Letter"), "D ↑ W A ") << "and the screen is still there";
  Tap("Reset");
  EXPECT_EQ(On("Letter") + On("Arrow"), "A S W D ← ↓ ↑ → ");
  PressKey(Key::escape);
  Play(0.5f);
  EXPECT_FALSE(FindShown("Reset"));
}

TEST_F(KeysTest, PadsShowOnceTheyAreThereAndTheirSticksCanBeChosen) {
  EXPECT_FALSE(FindShown("PadLeft"));
  Input::The().Feed({.kind = InputEvent::padCame, .id = 1, .name = "Game pad"});
  Play(0.1f);
  Tap("PadLeft");
  Push("Horizontal", 1);
  EXPECT_EQ(On("Pad"), "✚ ← ✚ ↓ ✚ ↑ ✚ → ") << "that is not the way to the left";
  // A push of -0.6 is enough for the left. The full push to the right before it was passed over,
  // and the button went on waiting.
  Push("Horizontal", -0.6f);
  EXPECT_EQ(On("Pad"), "L ← ✚ ↓ ✚ ↑ ✚ → ");
  Tap("PadUp");
  Press(InputEvent::buttonDown, InputEvent::buttonUp, 1);
  Tap("PadDown");
  // The same button again takes B away from Up, which gets the old sign of Down in exchange.
  Press(InputEvent::buttonDown, InputEvent::buttonUp, 1);
  EXPECT_EQ(On("Pad"), "L ← B ✚ ↓ ✚ → ");
  constexpr int start = 6;
  Tap("PadRight");
  Press(InputEvent::buttonDown, InputEvent::buttonUp, start);
  EXPECT_EQ(On("Pad"), "L ← B ✚ ↓ ✚ → ") << "it pauses songs";
  EXPECT_TRUE(IsTextShown("Nothing has changed"));
  Tap("PadRight");
  // When the pad goes, a button that waits for it must stop waiting.
  Input::The().Feed({.kind = InputEvent::padLeft, .id = 1});
  Play(0.1f);
  EXPECT_FALSE(FindShown("Awaiting"));
}

TEST_F(KeysTest, OneLineSaysWhatPlays) {
  EXPECT_TRUE(IsTextShown("Controller: not connected"));
  Input::The().Feed({.kind = InputEvent::padCame, .id = 1, .name = "Game pad"});
  Play(0.1f);
  EXPECT_TRUE(IsTextShown("Controller and letter keys: on"));
  // Letters and Pad are switches, so the taps pass through all four states: both on, pad alone,
  // both off, letters alone.
  Tap("Letters");
  EXPECT_TRUE(IsTextShown("Controller: connected and on"));
  Tap("Pad");
  EXPECT_TRUE(IsTextShown("Controller: connected, but off"));
  Tap("Letters");
  EXPECT_TRUE(IsTextShown("Controller off, letter keys on"));
}

TEST_F(KeysTest, WhoeverDeletesEverythingHasTheUsualKeysAgain) {
  Tap("LetterLeft");
  // No lane uses J, so nothing changes places and the other three signs stay.
  PressKey('j');
  EXPECT_EQ(On("Letter"), "J S W D ");
  Screens::Close();
  Screens::Open("settings");
  Play(0.5f);
  FindShown("settings")->object->Get<SettingScreen>()->OnClearData();
  Frame();
  Screens::Open("keys");
  Play(0.5f);
  EXPECT_EQ(On("Letter"), "A S W D ");
}
