#include "engine.h"

#include <SDL.h>

#include <time.h>

#include <algorithm>
#include <random>
#include <thread>

#include "engine/assets/memory.h"
#include "engine/assets/prepare.h"
#include "engine/draw/screen.h"
#include "engine/draw/show.h"
#include "engine/draw/window.h"
#include "engine/media/pictures.h"
#include "engine/objects/background.h"
#include "engine/objects/log.h"
#include "engine/objects/random.h"
#include "engine/store/files.h"

namespace engine {

// After a hitch, such as a window that was dragged, the game goes on a little instead of leaping.
static constexpr float longestFrame = 0.25f;

UptimeClock::time_point UptimeClock::now() noexcept {
#ifdef CLOCK_BOOTTIME
  constexpr clockid_t clock = CLOCK_BOOTTIME;
#else
  constexpr clockid_t clock = CLOCK_MONOTONIC;  // which counts sleep wherever the other is unknown
#endif
  timespec time{};
  clock_gettime(clock, &time);
  return time_point(std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec));
}

static double Seconds(UptimeClock::time_point moment) {
  return std::chrono::duration<double>(moment.time_since_epoch()).count();
}

static const std::filesystem::path& DataFolderOf(const Options& options) {
  if (!options.data.empty()) SetDataFolder(options.data);
  return DataFolder();
}

Engine::Engine(const Options& options)
    : script_(options.script), headless_(options.headless), preferences_(DataFolderOf(options)) {
  the_ = this;
  PrepareMemory();
  for (auto& folder : options.content) Assets::AddRoot(folder);
  Dice().Seed(options.seed ? *options.seed : std::random_device()());
  Workers::atOnce = headless_;
  if (!headless_) {
    Window::isWanted = true;
    Expect(options.first);
    OpenWindow(options.title);
    speaker_ = std::make_unique<SoundDevice>(mixer_);
  }
  lastFrame_ = touched_ = UptimeClock::now();
}

Engine::~Engine() { the_ = nullptr; }

void Engine::OpenWindow(const std::string& title) {
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // without a driver the other way ends the program
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    throw std::runtime_error(std::string("no display: ") + SDL_GetError());
  const std::string driver = SDL_GetCurrentVideoDriver();
  const bool isSeen = driver != "offscreen" && driver != "dummy";
  if (!isSeen && !std::getenv("SDL_VIDEODRIVER"))  // nobody has asked for one that shows nothing
    throw std::runtime_error(
        "no display can be reached; DISPLAY or WAYLAND_DISPLAY may name one that is gone");
  Window::Open(title, windowPlace_.ForNewWindow());
  windowPlace_.Restore();
  Screen::The().SetWindow(Window::Pixels());
  if (const char* icon = "ui/app-icon.png"; Assets::Has(icon))
    Window::SetIcon(DecodePicture(Assets::Read(icon)));
  windowInput_ = std::make_unique<WindowInput>([](Vec2 point) {
    int width = 1, height = 1;  // in points, which on some displays are several pixels wide
    SDL_GetWindowSize(Window::Handle(), &width, &height);
    return Screen::The().FromWindow(point * Window::Pixels() / Vec2(float(width), float(height)));
  });
}

static bool AsksForFullScreen(const SDL_KeyboardEvent& key) {
  const bool isAltEnter = key.keysym.sym == SDLK_RETURN && (key.keysym.mod & KMOD_ALT);
  return key.keysym.sym == SDLK_F11 || isAltEnter;
}

void Engine::TakeWindowEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    touched_ = UptimeClock::now();
    if (event.type == SDL_QUIT) {
      SetHidden(true);  // whoever closes the window leaves, too
      Quit();
    }
    if (event.type == SDL_APP_WILLENTERBACKGROUND) SetHidden(true);
    if (event.type == SDL_APP_DIDENTERFOREGROUND) SetHidden(false);
    if (event.type == SDL_KEYDOWN && AsksForFullScreen(event.key)) {
      if (!event.key.repeat) Window::ToggleFullScreen();
      continue;  // the game hears nothing of it
    }
    if (event.type == SDL_WINDOWEVENT) {
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) SetWatched(false);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) SetWatched(true);
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) SetHidden(true);
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) SetHidden(false);
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Screen::The().SetWindow(Window::Pixels());
    }
    windowInput_->Take(event);
  }
}

void Engine::SetHidden(bool hidden) {
  if (hidden == isHidden_) return;
  isHidden_ = hidden;
  if (isWatched_) world_.AppPaused(hidden);
  world_.AppHidden(hidden);
  if (hidden) preferences_.Save();  // a phone may end the game without another word
}

// Behind another window it is still seen, but nobody plays. A script needs no keyboard.
void Engine::SetWatched(bool watched) {
  if (!script_.empty() || watched == isWatched_) return;
  isWatched_ = watched;
  if (!isHidden_) world_.AppPaused(!watched);
}

void Engine::Step(float seconds) {
  const auto began = std::chrono::steady_clock::now();
  Input::The().BeginFrame();
  mixer_.BeginFrame();
  web_.Frame();
  world_.Frame(seconds);
  mixer_.EndFrame();
  if (speaker_) speaker_->Frame(seconds);
  if (!mixer_.Output().HasDevice()) mixer_.Advance(seconds);
  preferences_.Commit();
  HeavyAsset::FinishSome(began);
  if (!headless_ && !isHidden_) ShowPicture();
}

// The window dates a press when it is asked for it, so it is asked once more before the display holds us.
void Engine::ShowPicture() {
  TakeWindowEvents();
  DrawFrame();
  TakeWindowEvents();
  const double drawn = Seconds(UptimeClock::now());
  Window::Present();
  const double taken = Seconds(UptimeClock::now());
  pace_.Shown(Seconds(lastFrame_), drawn, taken);
  windowInput_->unheard = taken - drawn;  // many milliseconds with a slow card
  TakeWindowEvents();
  windowInput_->unheard = 0;
}

// A frame that took too long is made up for by the next ones, but no long wait is.
void Engine::KeepPace() {
  const auto due = lastFrame_ + std::chrono::duration_cast<UptimeClock::duration>(
                                    std::chrono::duration<double>(headlessFrame));
  const auto now = UptimeClock::now();
  std::this_thread::sleep_for(due - now);
  lastFrame_ = now - due > std::chrono::seconds(1) ? now : due;
}

void Engine::NextFrame() {
  if (headless_) {
    if (keepsRealTime_) KeepPace();
    return Step(headlessFrame);
  }
  WaitForNextFrame();
  TakeWindowEvents();
  windowPlace_.Follow();
  const auto now = UptimeClock::now();
  const double seconds = std::chrono::duration<double>(now - lastFrame_).count();
  lastFrame_ = now;
  const float step = std::min(float(seconds), longestFrame);
  world_.clock.missed += seconds - step;
  Step(step);
}

// A pause, or a menu that nobody has touched for a while. The first touch ends it at once.
bool Engine::IsResting() const {
  const bool isPaused = Time().scale == 0;
  const double untouched = Seconds(UptimeClock::now()) - Seconds(touched_);
  return isPaused ? untouched > 1 : !isFollowed && untouched > 10;
}

double Engine::NextFrameBegins() {
  if (isHidden_) return Seconds(lastFrame_) + 0.1;
  const int rate = IsResting() ? std::min(frameRate_, 30) : frameRate_;
  return pace_.NextBegin(1. / std::max(rate, 1), Window::RefreshRateNow());
}

// Presses are taken as they come. The last two milliseconds are waited in small steps, since the window may
// answer late by one.
void Engine::WaitForNextFrame() {
  for (double left; (left = NextFrameBegins() - Seconds(UptimeClock::now())) > 0; TakeWindowEvents()) {
    if (left > 0.002 || IsResting()) {
      SDL_WaitEventTimeout(nullptr, std::max(int(left * 1000) - 1, 1));
    } else {
      std::this_thread::sleep_for(std::chrono::duration<double>(std::min(left, 0.0002)));
    }
  }
}

bool OpenLink(const std::string& address) {
  if (!address.starts_with("https://") && !address.starts_with("http://")) {
    LogWarning("not opened, since it is no web address: " + address);
    return false;
  }
  if (!Window::isWanted) {  // nobody is there to read it
    Log("A browser would open " + address);
    return true;
  }
  return SDL_OpenURL(address.c_str()) == 0;
}

void Vibrate(float seconds) {
  if (Engine::Runs()) Engine::The().Vibrate(seconds);
}

}  // namespace engine
