// The running program: the window, the loop, and every service that the game may ask for.
#pragma once
#include <chrono>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/input/window_input.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound_device.h"
#include "engine/store/preferences.h"
#include "engine/web/web.h"

namespace engine {

struct Options {
  std::string title = "Quorvel";
  bool headless = false;
  std::filesystem::path script;                // lines to play, see Script
  std::filesystem::path data;                  // where the player's data lies; empty: the usual place
  std::optional<std::uint64_t> seed;           // of chance; none: another game each time
  std::vector<std::filesystem::path> content;  // folders that assets are loaded from

  // What stands on the command line. Throws a text for the user when it makes no sense.
  static Options Read(int count, const char* const* arguments);
  static const char* const help;
};

class Engine {
 public:
  explicit Engine(const Options& options);
  ~Engine();
  Engine(const Engine&) = delete;
  static Engine& The() { return *the_; }

  // Plays the script, if there is one, or goes on until somebody quits. Gives the program's exit code.
  int Run();
  void Step(float seconds);  // one frame of that length
  // One frame: in a window as long as it really takes, headless a sixtieth of a second.
  void NextFrame();

  void Quit() { quits_ = true; }
  bool Quits() const { return quits_; }
  void SetFrameRate(int frames) { frameRate_ = frames; }  // at most so many a second

 private:
  void OpenWindow(const std::string& title);
  void TakeWindowEvents();
  void SetPaused(bool paused);
  void WaitForNextFrame();

  static inline Engine* the_ = nullptr;
  std::filesystem::path script_;
  bool headless_, quits_ = false, paused_ = false;
  int frameRate_ = 120;
  std::chrono::steady_clock::time_point lastFrame_;

  Mixer mixer_;
  std::unique_ptr<SoundDevice> speaker_;
  WebClient web_;
  Preferences preferences_;
  World world_;  // goes first: its components may still ask the services
  std::unique_ptr<WindowInput> windowInput_;
};

bool OpenLink(const std::string& address);  // in the browser; http and https only
void Vibrate(float seconds);                // where the device can

}  // namespace engine
