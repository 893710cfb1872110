#include "screen.h"

#include <algorithm>
#include <cmath>

namespace engine {

Screen& Screen::The() {
  static Screen screen;
  return screen;
}

void Screen::SetOrientation(Orientation orientation) {
  orientation_ = orientation;
  follows_ = false;
  Update();
}

void Screen::FollowWindow(float narrowest) {
  follows_ = true;
  narrowest_ = narrowest;
  Update();
}

void Screen::SetWindow(Vec2 pixels) {
  if (pixels.x < 1 || pixels.y < 1) return;  // minimised
  window_ = pixels;
  Update();
}

void Screen::Update() {
  if (follows_)
    orientation_ = window_.x > narrowest_ * window_.y ? Orientation::landscape : Orientation::portrait;
  Vec2 size{1080, 1920};
  if (orientation_ == Orientation::landscape) {
    constexpr float widest = 2.4f;  // of usual displays; scenery ends there
    // An upright window cannot hold a landscape scene: it shows 16:9 between dark bars.
    float shape = window_.x > window_.y ? std::min(window_.x / window_.y, widest) : 16.f / 9;
    size = {std::round(1080 * shape), 1080};
  }
  if (size == size_) return;
  size_ = size;
  resized();
}

Rect Screen::InWindow() const {
  float scale = std::min(window_.x / size_.x, window_.y / size_.y);
  Vec2 shown{std::round(size_.x * scale), std::round(size_.y * scale)};
  return {std::round((window_.x - shown.x) / 2), std::round((window_.y - shown.y) / 2), shown.x, shown.y};
}

Vec2 Screen::FromWindow(Vec2 point) const {
  Rect shown = InWindow();
  return Vec2(point.x - shown.x, window_.y - point.y - shown.y) / Vec2(shown.width, shown.height) * size_;
}

}  // namespace engine
