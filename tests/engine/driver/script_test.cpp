/*
 * Plays short scripts against a screen with one button and checks what they did to it, to the
 * input and to the log. The button counts its taps and writes the number on its label, so a script
 * can follow them by text while the test reads the count.
 */
#include "engine/driver/script.h"

#include <gtest/gtest.h>

#include "engine/draw/label.h"
#include "engine/driver/console.h"
#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

class ScriptTest : public testing::Test {
 protected:
  ScriptTest() {
    Object& screen = Object::Make("Screen");
    screen.Add<Canvas>();
    Object& play = Object::Make("PlayButton", &screen);
    play.Add<RectTransform>().sizeDelta = {400, 200};
    play.Add<Label>().text = "Play";
    play.Add<Button>().onTap.Add(play, [this, &play] {
      ++taps;
      play.Get<Label>()->SetText("Played " + std::to_string(taps));
    });
  }

  ScratchFolder data;
  Engine engine{{.headless = true, .data = data, .seed = 1}};
  int taps = 0;
};

}  // namespace

TEST_F(ScriptTest, PlaysByNameTextPlaceAndFinger) {
  // The four taps are made by object name, by the text the first one left, by a point on the
  // screen, and by finger 3, which moves 20 units each way between down and up and still taps.
  EXPECT_TRUE(Script::Play("walk", R"(
    # a comment
    wait 0.5
    tap PlayButton
    expect "Played 1"
    tap "Played 1"
    tap 540 960
    down 3 500 900
    move 3 520 920
    up 3
    until "Played 4" 1
  )"));
  EXPECT_EQ(taps, 4);
  EXPECT_GE(Time().real, 0.5);
}

TEST_F(ScriptTest, HasAPad) {
  // The third value limits how long the stick is held: Horizontal is free again at the end, while
  // Vertical, given none, stays pushed.
  EXPECT_TRUE(Script::Play("walk", "button 3\nstick Horizontal -1 0.1\nstick Vertical 1"));
  const Input& input = Input::The();
  EXPECT_EQ(input.Pads().size(), 1u);
  EXPECT_FALSE(input.ButtonHeld(3));
  EXPECT_FALSE(input.ButtonHeld(input.Push("Horizontal-")));
  EXPECT_TRUE(input.ButtonHeld(input.Push("Vertical+")));
  // The input is shared by the whole process, and the stick that is still held would reach later
  // tests.
  Input::The() = Input();
}

TEST_F(ScriptTest, WaitsForWhatACommandNeeds) {
  int early = 0;
  Console::Add({"sing", "", [&](auto) {
                  // The first three calls put the command off and the fourth goes through, so the
                  // script succeeds with a count of 4.
                  if (++early <= 3) throw Console::Later("the song has not begun yet");
                }});
  EXPECT_TRUE(Script::Play("walk", "sing"));
  EXPECT_EQ(early, 4);
}

TEST_F(ScriptTest, StopsAtTheFirstLineThatFailsAndSaysWhy) {
  for (auto* line : {"expect \"Game over\"", "tap Missing", "until \"Game over\" 0.1", "wait long", "unknown",
                     "up", "dump nowhere/picture.json", "stick Horizntal 1"}) {
    LogCapture log;
    EXPECT_FALSE(Script::Play("walk", "wait 0\n" + std::string(line) + "\ntap PlayButton")) << line;
    EXPECT_TRUE(log.Has("walk:2: ")) << line;
  }
  LogCapture log;
  Script::Play("walk", "expect \"Game over\"");
  EXPECT_TRUE(log.Has("There is \"Play\"")) << "what else there was";
  EXPECT_EQ(taps, 0);
}
