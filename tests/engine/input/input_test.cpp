/*
 * Feeds touches, keys and window events to the input and checks what the game sees of them frame
 * by frame. Events wait until BeginFrame, which shows as many as fit into one frame and leaves the
 * rest for later ones. WindowInput stands before that: it translates SDL events and passes them to
 * the shared Input, so its tests begin by setting that one back.
 */
#include "engine/input/input.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/input/keys.h"
#include "engine/input/window_input.h"

using namespace engine;

namespace {

// "began 1 at 5,6; moved 2 at 7,8", in the order in which the fingers came
std::string Shown(const Input& input) {
  // The phase's number picks the word, so the order here must be that of the enum.
  static const char* phases[] = {"began", "moved", "stationary", "ended", "cancelled"};
  std::string text;
  for (const Touch& touch : input.Touches())
    text += (text.empty() ? "" : "; ") + std::string(phases[int(touch.phase)]) + " " +
            std::to_string(touch.id) + " at " + std::to_string(int(touch.position.x)) + "," +
            std::to_string(int(touch.position.y));
  return text;
}

// All events are fed before the first frame begins, so whatever is spread over several frames was
// spread by the input itself.
std::vector<std::string> Frames(std::vector<InputEvent> events, int frames) {
  Input input;
  for (auto& event : events) input.Feed(event);
  std::vector<std::string> shown;
  for (int i = 0; i < frames; ++i) {
    input.BeginFrame();
    shown.push_back(Shown(input));
  }
  return shown;
}

using E = InputEvent;
using Lines = std::vector<std::string>;

}  // namespace

TEST(Input, EachFingerShowsEveryPhaseInAFrameOfItsOwn) {
  struct {
    const char* what;
    std::vector<InputEvent> events;
    Lines frames;
  } cases[] = {
      {"a tap between two frames",
       {{E::down, 1, {5, 6}}, {E::up, 1, {5, 6}}},
       {"began 1 at 5,6", "ended 1 at 5,6", ""}},
      {"two quick taps of one finger",
       {{E::down, 1, {1, 1}}, {E::up, 1, {1, 1}}, {E::down, 1, {2, 2}}, {E::up, 1, {2, 2}}},
       {"began 1 at 1,1", "ended 1 at 1,1", "began 1 at 2,2", "ended 1 at 2,2", ""}},
      {"moves join, and the last may be the end",
       {{E::down, 1, {1, 1}}, {E::move, 1, {2, 2}}, {E::move, 1, {3, 3}}, {E::up, 1, {4, 4}}},
       {"began 1 at 1,1", "ended 1 at 4,4", ""}},
      {"fingers don't wait for each other",
       {{E::down, 1, {1, 1}}, {E::up, 1, {1, 1}}, {E::down, 2, {2, 2}}},
       {"began 1 at 1,1; began 2 at 2,2", "ended 1 at 1,1; stationary 2 at 2,2", "stationary 2 at 2,2"}},
      {"the system takes a finger away",
       {{E::down, 1, {1, 1}}, {E::cancel, 1}},
       {"began 1 at 1,1", "cancelled 1 at 1,1", ""}},
      {"a mouse without its button is no finger", {{E::move, 0, {9, 9}}, {E::up, 0, {9, 9}}}, {""}},
  };
  // As many frames are run as the case lists. An empty string at the end therefore checks that the
  // finger is gone a frame after its last phase.
  for (auto& c : cases) EXPECT_EQ(Frames(c.events, int(c.frames.size())), c.frames) << c.what;
}

TEST(Input, AKeyThatWasHitBetweenTwoFramesIsHeldForOne) {
  Input input;
  // Left goes down and up before the first frame. The press is shown first, with the key held, and
  // the release waits for the second frame, or a quick hit would be lost.
  input.Feed({E::keyDown, Key::left});
  input.Feed({E::keyDown, 'a'});
  input.Feed({E::keyDown, Key::left});  // repeats while held
  input.Feed({E::keyUp, Key::left});
  input.BeginFrame();
  EXPECT_TRUE(input.KeyDown(Key::left) && input.KeyHeld(Key::left) && !input.KeyUp(Key::left));
  EXPECT_EQ(input.KeysDown(), (std::vector<int>{'a', Key::left}));
  input.BeginFrame();
  EXPECT_TRUE(!input.KeyDown(Key::left) && !input.KeyHeld(Key::left) && input.KeyUp(Key::left));
  EXPECT_TRUE(!input.KeyDown('a') && input.KeyHeld('a'));
}

TEST(Input, AKeyThatIsHitTwiceBetweenTwoFramesGoesDownTwice) {
  Input input;
  // No frame shows two changes of the same key, so three events take three frames, and in the
  // fourth the key is merely held.
  for (auto kind : {E::keyDown, E::keyUp, E::keyDown}) input.Feed({kind, 'a'});
  std::string seen;
  for (int frame = 0; frame < 4; ++frame) {
    input.BeginFrame();
    seen += input.KeyDown('a') ? "down " : input.KeyUp('a') ? "up " : input.KeyHeld('a') ? "held " : "- ";
  }
  EXPECT_EQ(seen, "down up down held ");
}

// The window tells points from the top left, here one by one.
TEST(WindowInput, TranslatesWhatTheWindowTells) {
  Input::The() = Input();
  // Turns y over for a screen 1920 high: the mouse at 20 from the top comes out at 1900, and the
  // finger at 0 comes out at 1920.
  WindowInput window([](Vec2 point) { return Vec2(point.x, 1920 - point.y); });
  auto key = [&](SDL_Keycode code, SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym = {.scancode = place, .sym = code};
    window.Take(event);
  };
  key(SDLK_UP);
  key(SDLK_a);
  // The letter is Cyrillic, so the key is known by its place on the keyboard and counts as w.
  key(0x446, SDL_SCANCODE_W);  // ц
  key(SDLK_ESCAPE);
  SDL_Event event{.type = SDL_MOUSEBUTTONDOWN};
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 10;
  event.button.y = 20;
  window.Take(event);
  event = {.type = SDL_FINGERDOWN};
  // An id too large for 32 bits. The game sees this finger as number 1, beside the mouse, which is
  // 0.
  event.tfinger.fingerId = 77'000'000'000;
  window.Take(event);
  event = {.type = SDL_CONTROLLERAXISMOTION};
  event.caxis.axis = SDL_CONTROLLER_AXIS_LEFTY;
  // SDL gives up as negative, and this is the far end of its range. It must come out as exactly 1,
  // though the other end is 32767.
  event.caxis.value = -32768;
  window.Take(event);

  Input& input = Input::The();
  input.BeginFrame();
  // The keys come in the order of their codes, not in that in which they were hit: Escape was last
  // and stands first.
  EXPECT_EQ(input.KeysDown(), (std::vector<int>{27, 'a', 'w', 273}));
  EXPECT_EQ(Shown(input), "began 0 at 10,1900; began 1 at 0,1920");
  EXPECT_EQ(input.Axis("Vertical"), 1);
  EXPECT_EQ(KeyName(273) + ", " + KeyName('a') + ", " + KeyName(9999), "Up arrow, A, ");

  // No release is fed for the mouse or the finger, so going to the background has to end both
  // touches.
  event = {.type = SDL_APP_WILLENTERBACKGROUND};
  window.Take(event);
  input.BeginFrame();
  EXPECT_EQ(Shown(input), "cancelled 0 at 10,1900; cancelled 1 at 0,1920");
}

TEST(WindowInput, DatesAPressThatCameWhileNobodyListened) {
  Input::The() = Input();
  WindowInput window([](Vec2 point) { return point; });
  // Nobody listened for 10 seconds, and the press may have come at any moment of them. It is dated
  // at the middle, which gives the 5 below.
  window.unheard = 10;
  SDL_Event event{.type = SDL_KEYDOWN};
  event.key.timestamp = SDL_GetTicks() + 1;  // 0 would tell nothing
  event.key.keysym.sym = SDLK_a;
  window.Take(event);
  Input::The().BeginFrame();
  EXPECT_NEAR(Input::The().KeyAgo('a'), 5, 0.5);
}

TEST(Input, KnowsHowLongAgoAPressWasMade) {
  Input input;
  const double before = Input::Now() - 10;
  input.Feed({.kind = E::down, .id = 1, .time = before});
  input.Feed({.kind = E::keyDown, .id = 'a', .time = before});
  // Let go a second after the press, thus 9 seconds ago. It is shown a frame later than the press
  // but keeps its own time.
  input.Feed({.kind = E::up, .id = 1, .time = before + 1});
  input.Feed({.kind = E::keyDown, .id = 'b'});
  input.BeginFrame();
  EXPECT_NEAR(input.Touches()[0].ago, 10, 0.5);
  EXPECT_NEAR(input.KeyAgo('a'), 10, 0.5);
  EXPECT_EQ(input.KeyAgo('b'), 0) << "it was fed for this frame";
  input.BeginFrame();
  EXPECT_NEAR(input.Touches()[0].ago, 9, 0.5) << "though it had to wait";
  // The key is still held, but it didn't go down in this frame, so there is no press to date.
  EXPECT_EQ(input.KeyAgo('a'), 0);
}
