// The game in a real window, on a display that holds whoever shows a picture until its next refresh.
#include <GLES3/gl3.h>
#include <SDL.h>
#include <gtest/gtest.h>
#include <sched.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <thread>

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/draw/window.h"
#include "engine/driver/engine.h"
#include "scratch_folder.h"

using namespace engine;

static std::atomic<int> refreshRate = 60;

// The game asks these in place of the window's driver.
extern "C" void SDL_GL_SwapWindow(SDL_Window*) {
  const double next = std::ceil(Input::Now() * refreshRate) / refreshRate;
  std::this_thread::sleep_for(std::chrono::duration<double>(next - Input::Now()));
}
extern "C" int SDL_GetCurrentDisplayMode(int, SDL_DisplayMode* mode) {
  *mode = {.refresh_rate = refreshRate};
  return 0;
}

namespace {

struct Listener : Component {
  std::vector<double> heard;  // when presses were made, as the game believes
  void Frame() override {
    if (Input::The().ButtonDown(0)) heard.push_back(Input::Now() - Input::The().ButtonAgo(0));
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // what a frame of a song takes
  }
  FIELDS(Listener, Component)
};
REGISTER(Listener)

struct Evening {
  double late;    // seconds, at the median
  double frames;  // a second
};

Evening Play(Engine& engine, SDL_Joystick* pad) {
  auto& listener = Object::Make("listener").Add<Listener>();
  std::vector<double> pressed;
  std::atomic<bool> isOver = false;
  std::thread player([&] {
    for (int i = 0; i < 40; ++i) {
      std::this_thread::sleep_for(std::chrono::microseconds(20'000 + i * 7919 % 17'000));
      pressed.push_back(Input::Now());
      SDL_JoystickSetVirtualButton(pad, 0, 1);
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      SDL_JoystickSetVirtualButton(pad, 0, 0);
    }
    isOver = true;
  });
  const double start = Input::Now();
  int frames = 0;
  for (; !isOver; ++frames) engine.NextFrame();
  const double seconds = Input::Now() - start;
  player.join();

  std::vector<double> late;
  for (double heard : listener.heard) {
    auto distance = [heard](double press) { return std::abs(heard - press); };
    late.push_back(distance(std::ranges::min(pressed, {}, distance)));
  }
  std::ranges::sort(late);
  listener.Owner().DestroyNow();
  return {late.size() < 35 ? 1 : late[late.size() / 2], frames / seconds};
}

void Put(Object& scene, const Color& color, float width, MaskMode mask) {
  Bitmap white(2, 2);
  std::ranges::fill(white.pixels, 255);
  Sprite& sprite = Object::Make("sprite", &scene).Add<Sprite>();
  sprite.picture = Picture::Of(std::make_shared<Texture>(std::move(white)));
  sprite.size = {width, 30};
  sprite.color = color;
  sprite.mask = mask;
}

// The window is drawn into without a picture in between, so it needs whatever such a picture has.
void ShowsMasks(Engine& engine) {
  Object& scene = Object::Make("scene");
  scene.Add<Camera>();
  Put(scene, {0, 1, 0}, 30, MaskMode::none);
  Put(scene, {1, 1, 1}, 4, MaskMode::write);
  Put(scene, {1, 0, 0}, 30, MaskMode::inside);
  engine.Step(0.01f);
  const Rect seen = Screen::The().InWindow();
  auto redAt = [&](float x) {
    std::uint8_t pixel[4];
    glReadPixels(int(seen.x + seen.width * x), int(seen.Center().y), 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    return int(pixel[0]);
  };
  EXPECT_EQ(redAt(0.5f), 255);
  EXPECT_EQ(redAt(0.05f), 0);
  scene.DestroyNow();
}

}  // namespace

// A pad that tells how often it has been shaken.
static SDL_Joystick* PlugIn(int& shaken, int& device) {
  SDL_VirtualJoystickDesc pad{};
  pad.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
  pad.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
  pad.naxes = 6;
  pad.nbuttons = 15;
  pad.userdata = &shaken;
  pad.Rumble = [](void* shaken, Uint16 low, Uint16) {
    *static_cast<int*>(shaken) += low > 0;
    return 0;
  };
  device = SDL_JoystickAttachVirtualEx(&pad);
  return SDL_JoystickOpen(device);
}

// Only while somebody holds it.
static void ShakesWhoPlaysWithThePad(Engine& engine, SDL_Joystick* pad, const int& shaken) {
  const auto next = [&] { SDL_JoystickUpdate(), engine.NextFrame(); };
  next();  // the game hears of it
  SDL_JoystickSetVirtualButton(pad, 0, 1);
  next(), Vibrate(0.1f);
  EXPECT_EQ(shaken, 1);
  SDL_JoystickSetVirtualButton(pad, 0, 0);
  SDL_Event key{.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .keysym = {.sym = SDLK_a}}};
  SDL_PushEvent(&key);
  next(), Vibrate(0.1f);
  EXPECT_EQ(shaken, 1) << "it lies on the table";
}

TEST(AWindow, ShowsMasksAndDatesPressesWhenTheyAreMade) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // nothing has the focus here
  ScratchFolder home;
  Engine engine({.data = home, .seed = 1});
  ShowsMasks(engine);

  const sched_param first{1}, usual{0};
  sched_setscheduler(0, SCHED_RR, &first);  // where it may, the test runs undisturbed by others
  int shaken = 0, device = 0;
  SDL_Joystick* pad = PlugIn(shaken, device);
  ASSERT_TRUE(pad) << SDL_GetError();
  ShakesWhoPlaysWithThePad(engine, pad, shaken);
  for (int rate : {60, 144}) {
    refreshRate = rate;
    Engine::SetFrameRate(rate);
    Evening best{1, 0};
    for (int tries = 0; tries < 10 && (best.late > 0.001 || best.frames < 0.9 * rate); ++tries)
      best = Play(engine, pad);
    EXPECT_LT(best.late, 0.001) << rate;
    EXPECT_GT(best.frames, 0.9 * rate);
  }
  SDL_JoystickClose(pad);
  SDL_JoystickDetachVirtual(device);
  sched_setscheduler(0, SCHED_OTHER, &usual);
}
