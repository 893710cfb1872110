// The game as somebody plays it, sixty frames a second, in a window so small that drawing hardly counts.
#pragma once
#include <SDL.h>
#include <time.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <thread>

#include "core/quorvel.h"
#include "engine/driver/engine.h"

extern "C" int SDL_GetDisplayUsableBounds(int, SDL_Rect* area) {
  *area = {0, 0, 40, 80};
  return 0;
}

namespace quorvel {

inline Engine& PacedGame() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  setenv("LP_NUM_THREADS", "0", 1);  // the software driver has no others then
  static const auto home = [] {
    const auto folder = std::filesystem::temp_directory_path() / "quorvel-bench";
    std::filesystem::remove_all(folder);  // somebody who has just begun
    return folder;
  }();
  static Engine engine({.data = home, .seed = 1, .content = {"assets", "build/content"}});
  return engine;
}

// Of this thread, in seconds: other programs may keep the machine busy.
inline double ProcessorTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// The longest of all frames until then, and of those of so many seconds after it.
inline double LongestFrame(const std::function<bool()>& isThere, int secondsAfter) {
  constexpr std::chrono::microseconds length(16'667);
  double longest = 0;
  for (int left = 60 * secondsAfter; left > 0; left -= isThere()) {
    const auto next = std::chrono::steady_clock::now() + length;
    const double before = ProcessorTime();
    Engine::The().Step(1 / 60.f);
    longest = std::max(longest, ProcessorTime() - before);
    std::this_thread::sleep_until(next);
  }
  return longest;
}

}  // namespace quorvel
