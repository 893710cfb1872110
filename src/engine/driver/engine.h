// The running program: the window, the loop, and every service that the game may ask for.
#pragma once
#include <chrono>
#include <memory>
#include <string>

#include "engine/driver/options.h"
#include "engine/driver/pace.h"
#include "engine/driver/window_place.h"
#include "engine/input/window_input.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound_device.h"
#include "engine/store/preferences.h"
#include "engine/web/web.h"

namespace engine {

// Goes on while the machine sleeps, and never back.
struct UptimeClock {
  using duration = std::chrono::nanoseconds;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<UptimeClock>;
  static constexpr bool is_steady = true;
  static time_point now() noexcept;
};

class Engine {
 public:
  explicit Engine(const Options& options);
  ~Engine();
  Engine(const Engine&) = delete;
  static Engine& The() { return *the_; }
  static bool Runs() { return the_; }  // tests may do without

  // Plays the script, if there is one, or goes on until somebody quits. Gives the program's exit code.
  int Run();
  void Step(float seconds);  // one frame of that length
  // One frame: in a window as long as it really takes, headless a sixtieth of a second.
  void NextFrame();

  void SetHidden(bool hidden);  // the window is put away, or comes back
  bool IsHidden() const { return isHidden_; }
  bool IsWatched() const { return isWatched_ && !isHidden_; }

  void Quit() { quits_ = true; }
  bool Quits() const { return quits_; }
  void Vibrate(float seconds) const {
    if (windowInput_) windowInput_->Vibrate(seconds);
  }
  static void SetFrameRate(int frames) { frameRate_ = frames; }  // at most so many a second
  // Somebody follows a song, and needs each frame though nothing is touched.
  static inline bool isFollowed = false;
  // Without a display, too, a second then takes a second: for whoever meets other programs.
  void KeepRealTime() { keepsRealTime_ = true; }

 private:
  static constexpr float headlessFrame = 1 / 60.f;
  void OpenWindow(const std::string& title);
  void TakeWindowEvents();
  void SetWatched(bool watched);
  void WaitForNextFrame();
  double NextFrameBegins();
  bool IsResting() const;
  void KeepPace();
  void ShowPicture();

  static inline Engine* the_ = nullptr;
  static inline int frameRate_ = 120;
  std::filesystem::path script_;
  bool headless_, keepsRealTime_ = false, quits_ = false, isHidden_ = false, isWatched_ = true;
  UptimeClock::time_point lastFrame_, touched_;
  Pace pace_;

  Mixer mixer_;
  std::unique_ptr<SoundDevice> speaker_;
  WebClient web_;
  Preferences preferences_;
  World world_;  // goes first: its components may still ask the services
  std::unique_ptr<WindowInput> windowInput_;
  WindowPlace windowPlace_;
};

bool OpenLink(const std::string& address);  // in the browser; http and https only
void Vibrate(float seconds);                // the pad that is played with

}  // namespace engine
