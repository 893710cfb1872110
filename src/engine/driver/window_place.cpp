#include "engine/driver/window_place.h"

#include <SDL.h>

#include <algorithm>
#include <cstdio>

#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/store/preferences.h"

namespace engine {

namespace {

constexpr const char* placeKey = "window_place";
constexpr const char* fullKey = "window_is_full";  // 1: maximised, 2: the whole screen
constexpr float titleBar = 40;

Rect UsableArea(int display) {
  SDL_Rect area{0, 0, 1280, 960};
  SDL_GetDisplayUsableBounds(std::max(display, 0), &area);
  return {float(area.x), float(area.y) + titleBar, float(area.w), float(area.h) - titleBar};
}

Rect Now() {
  int x = 0, y = 0, width = 0, height = 0;
  SDL_GetWindowPosition(Window::Handle(), &x, &y);
  SDL_GetWindowSize(Window::Handle(), &width, &height);
  return {float(x), float(y), float(width), float(height)};
}

void Move(const Rect& place) {
  SDL_SetWindowSize(Window::Handle(), int(place.width), int(place.height));
  SDL_SetWindowPosition(Window::Handle(), int(place.x), int(place.y));
}

int Fullness() {
  const auto flags = SDL_GetWindowFlags(Window::Handle());
  return flags & SDL_WINDOW_FULLSCREEN_DESKTOP ? 2 : flags & SDL_WINDOW_MAXIMIZED ? 1 : 0;
}

// The display that it was on may be gone, or smaller now.
bool CanBeReached(const Rect& place) {
  for (int display = 0; display < SDL_GetNumVideoDisplays(); ++display) {
    const Rect area = UsableArea(display);
    const Vec2 grip{place.x + place.width / 2, place.y};
    const bool isThere =
        grip.x > area.x && grip.x < area.Right() && grip.y >= area.y - titleBar && grip.y < area.Top();
    if (isThere && place.width <= area.width && place.height <= area.height + titleBar) return true;
  }
  return false;
}

}  // namespace

Rect WindowPlace::ForNewWindow(Vec2 picture) {
  Rect kept;
  const std::string text = Preferences::The().GetText(placeKey);
  const bool isKept =
      std::sscanf(text.c_str(), "%f %f %f %f", &kept.x, &kept.y, &kept.width, &kept.height) == 4;
  constexpr float smallest = 200;
  if (isKept && std::min(kept.width, kept.height) >= smallest && CanBeReached(kept)) return kept;
  const Rect area = UsableArea(0);
  const float width = std::min(area.height * picture.x / picture.y, area.width);
  return {area.x + (area.width - width) / 2, area.y, width, area.height};
}

void WindowPlace::Restore() {
  own_ = Now();
  const int fullness = Preferences::The().GetInt(fullKey);
  if (fullness == 1) SDL_MaximizeWindow(Window::Handle());
  if (fullness == 2) Window::ToggleFullScreen();
}

void WindowPlace::Frame() {
  const bool asks = Screen::The().AsksForWide();
  if (asks == isWidened_) {
    if (!isWidened_ && Fullness() == 0) own_ = Now();
    return;
  }
  isWidened_ = asks;
  asks ? Widen() : Return();
}

void WindowPlace::Widen() {
  wide_ = {};
  const Vec2 now = Window::Pixels();
  if (Fullness() != 0 || now.x >= now.y * 16 / 9) return;
  const Rect area = UsableArea(SDL_GetWindowDisplayIndex(Window::Handle()));
  const float height = std::min(area.height, area.width * 9 / 16);
  wide_ = {area.x, area.y + (area.height - height) / 2, area.width, height};
  Move(wide_);
}

// Unless the player has changed it meanwhile.
void WindowPlace::Return() {
  const Rect now = Now();
  if (Fullness() == 0 && now.width == wide_.width && now.height == wide_.height) Move(own_);
}

void WindowPlace::Keep() const {
  char text[80];
  std::snprintf(text, sizeof text, "%.0f %.0f %.0f %.0f", own_.x, own_.y, own_.width, own_.height);
  Preferences::The().Set(placeKey, std::string(text));
  Preferences::The().Set(fullKey, Fullness());
}

}  // namespace engine
