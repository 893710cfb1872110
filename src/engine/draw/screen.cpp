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

void Screen::FollowWindow() {
  follows_ = true;
  Update();
}

void Screen::SetWindow(Vec2 pixels) {
  if (pixels.x < 1 || pixels.y < 1) return;  // minimised
  window_ = pixels;
  Update();
}

void Screen::Update() {
  constexpr float narrowest = 1.3f;  // a little less than 4:3
  if (follows_)
    orientation_ = window_.x > narrowest * window_.y ? Orientation::landscape : Orientation::portrait;
  constexpr float usual = 16.f / 9, longest = 2.4f;  // of usual displays; scenery ends there
  const bool isWide = orientation_ == Orientation::landscape;
  const float shape = isWide ? window_.x / window_.y : window_.y / window_.x;
  // A window that lies the other way cannot hold the scene: it shows 16:9 between bars.
  const float length =
      std::round(1080 * (shape > 1 ? std::clamp(shape, isWide ? 1 : usual, longest) : usual));
  const Vec2 size = isWide ? Vec2(length, 1080) : Vec2(1080, length);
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
