/*
 * Remembers where the player wants the window and puts it there again. ForNewWindow reads the
 * stored place, Restore brings back a maximised or full window once there is one, Follow runs in
 * each frame, and Keep stores everything at the end. The player's own place is held apart from the
 * one the desktop reports and from the wide one, so that widening or a full screen does not
 * overwrite it. For some frames after Restore or Return, Follow does nothing but settle, and what
 * the desktop shifts then is not taken for the player's wish.
 */
#include "engine/driver/window_place.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/store/preferences.h"

namespace engine {

namespace {

constexpr const char* placeKey = "window_place";
constexpr const char* fullKey = "window_is_full";  // 1: maximised, 2: the whole screen
constexpr int settlingTime = 30;

Rect UsableArea(int display) {
  // These values stay if SDL cannot tell the area.
  SDL_Rect area{0, 0, 1280, 960};
  SDL_GetDisplayUsableBounds(std::max(display, 0), &area);
  return {float(area.x), float(area.y), float(area.w), float(area.h)};
}

// The display that it was on may be gone.
Rect AreaAround(const Rect& place) {
  // The centre decides, so a window that reaches across two displays belongs to the one with its
  // middle. If no display has it, the first one is used.
  for (int display = 0; display < SDL_GetNumVideoDisplays(); ++display)
    if (const Rect area = UsableArea(display); area.Contains(place.Center())) return area;
  return UsableArea(0);
}

Rect Now() {
  int x = 0, y = 0, width = 0, height = 0;
  SDL_GetWindowPosition(Window::Handle(), &x, &y);
  SDL_GetWindowSize(Window::Handle(), &width, &height);
  return {float(x), float(y), float(width), float(height)};
}

// None until the desktop has put it there, and where it draws none.
WindowPlace::Frame FrameNow() {
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_GetWindowBordersSize(Window::Handle(), &top, &left, &bottom, &right);
  return {float(left), float(top), float(right), float(bottom)};
}

void Move(const Rect& place) {
  SDL_SetWindowSize(Window::Handle(), int(place.width), int(place.height));
  SDL_SetWindowPosition(Window::Handle(), int(place.x), int(place.y));
}

bool IsSame(const Rect& a, const Rect& b) {
  return a.x == b.x && a.y == b.y && a.width == b.width && a.height == b.height;
}

int Fullness() {
  const auto flags = SDL_GetWindowFlags(Window::Handle());
  // Full screen is tested first, since a window can carry both flags. The results are the numbers
  // stored under fullKey and read by Restore.
  return flags & SDL_WINDOW_FULLSCREEN_DESKTOP ? 2 : flags & SDL_WINDOW_MAXIMIZED ? 1 : 0;
}

}  // namespace

Rect WindowPlace::Inside(const Rect& area, const Frame& frame, Rect place) {
  const float width = area.width - frame.left - frame.right, height = area.height - frame.top - frame.bottom;
  // One factor for both sides keeps the shape, and the 1 keeps a small window from growing. With
  // 1000 by 760 left inside the frame, a place of 1600 by 900 gets 0.625 and becomes 1000 by 562.
  const float part = std::min({1.f, width / place.width, height / place.height});
  place.width = std::floor(place.width * part);
  place.height = std::floor(place.height * part);
  const float left = area.x + frame.left, top = area.y + frame.top;
  // This has to follow the shrinking, as std::clamp needs a lower bound that is not above the
  // upper one.
  place.x = std::clamp(place.x, left, left + width - place.width);
  place.y = std::clamp(place.y, top, top + height - place.height);
  return place;
}

// A desktop has room for a wide game; a phone that stands does not.
Rect WindowPlace::FirstOn(const Rect& area) {
  constexpr float part = 0.8f, usualTitleBar = 40;
  const bool isWide = area.width > area.height;
  const Vec2 shape = isWide ? Vec2(16, 9) : Vec2(9, 16);
  // An area of 1600 by 900 gives a scale of 100, then 80, and so a window of 1280 by 720 at 160,
  // 90. An upright one of 900 by 1600 is filled, apart from the title bar: there the centred top
  // would be 20, and the max below makes it 40.
  const float scale = std::min(area.width / shape.x, area.height / shape.y) * (isWide ? part : 1);
  const Rect first = Inside(area, {.top = usualTitleBar}, {0, 0, shape.x * scale, shape.y * scale});
  return {area.x + std::floor((area.width - first.width) / 2),
          std::max(first.y, area.y + std::floor((area.height - first.height) / 2)), first.width,
          first.height};
}

Rect WindowPlace::ForNewWindow() {
  const std::string text = Preferences::The().GetText(placeKey);
  const bool isKept =
      std::sscanf(text.c_str(), "%f %f %f %f", &own_.x, &own_.y, &own_.width, &own_.height) == 4;
  constexpr float smallest = 200;
  // sscanf may have filled some of the numbers before it failed, but FirstOn replaces them all.
  if (!isKept || !(std::min(own_.width, own_.height) >= smallest)) own_ = FirstOn(UsableArea(0));
  // The frame is not known yet, so none is allowed for; Settle repeats this with the real one.
  return own_ = Inside(AreaAround(own_), {}, own_);
}

void WindowPlace::Restore() {
  settling_ = settlingTime;
  const int fullness = Preferences::The().GetInt(fullKey);
  if (fullness == 1) SDL_MaximizeWindow(Window::Handle());
  if (fullness == 2) Window::ToggleFullScreen();
}

void WindowPlace::Follow() {
  if (settling_ > 0) return Settle();
  const bool asks = Screen::The().AsksForWide();
  // Acts once per change. A wish that comes during settling is not lost, because it is compared
  // again afterwards.
  if (asks != isWidened_) {
    isWidened_ = asks;
    return asks ? Widen() : Return();
  }
  if (isWidened_ || Fullness() != 0 || IsSame(Now(), given_)) return;
  own_ = given_ = Now();  // by the player's hand
}

// A desktop puts the frame around a new window where the picture should stand, and moves that down. Whoever
// keeps its new place finds it lower each time.
void WindowPlace::Settle() {
  // Moves the window only when the frame differs from the last one known, so after Return this
  // mostly just counts down.
  if (Fullness() == 0 && !(frame_ == FrameNow())) {
    frame_ = FrameNow();
    own_ = Inside(AreaAround(own_), frame_, own_);
    Move(own_);
  }
  // Read at the very end, so that Follow compares with where the desktop finally put the window.
  if (--settling_ == 0) given_ = Now();
}

void WindowPlace::Widen() {
  // Emptied first, so that Return does not mistake the window for one widened here if the next
  // line gives up.
  wide_ = {};
  const Vec2 now = Window::Pixels();
  if (Fullness() != 0 || now.x >= now.y * 16 / 9) return;
  const Rect area = AreaAround(own_);
  // The full width of the area, centred in its height: 1600 by 1000 gives a height of 900, 50
  // below the top.
  const float height = area.width * 9 / 16;
  wide_ = Inside(area, frame_, {area.x, area.y + (area.height - height) / 2, area.width, height});
  Move(wide_);
}

// Unless the player has changed it meanwhile.
void WindowPlace::Return() {
  const Rect now = Now();
  // The position is not compared: a wide window that was merely moved goes back to the player's
  // place, one of another size stays.
  if (Fullness() != 0 || now.width != wide_.width || now.height != wide_.height) return;
  Move(own_);
  settling_ = settlingTime;
}

void WindowPlace::Keep() const {
  char text[80];
  std::snprintf(text, sizeof text, "%.0f %.0f %.0f %.0f", own_.x, own_.y, own_.width, own_.height);
  Preferences::The().Set(placeKey, std::string(text));
  Preferences::The().Set(fullKey, Fullness());
}

}  // namespace engine
