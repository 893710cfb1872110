#include "canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/screen.h"
#include "engine/widgets/fingers.h"

namespace engine {

REGISTER(Canvas)

void Canvas::Created() {
  constexpr int overTheWorld = 100;
  if (inWorld || Owner().Get<Camera>()) return;  // a copy brings its camera along
  Owner().Add<Camera>([this](Camera& camera) {
    camera.ownTree = true;
    camera.clears = false;
    camera.depth = overTheWorld + depth;
  });
}

static std::vector<Canvas*> worldCanvases;
const std::vector<Canvas*>& Canvas::InWorld() { return worldCanvases; }

void Canvas::Enabled() {
  Fingers::The();
  if (inWorld) worldCanvases.push_back(this);
}
void Canvas::Disabled() { std::erase(worldCanvases, this); }

float Canvas::Scale() const {
  if (reference.x <= 0 || reference.y <= 0) return 1;
  const Vec2 screen = Screen::The().Size(), parts = screen / reference;
  // An upright design lies down with the screen, and has at least the room that 16:9 gives it.
  if (reference.x < reference.y && screen.x > screen.y && !StaysUpright())
    return std::min(screen.x / reference.y, screen.y / reference.x);
  if (reference.x < reference.y && parts.x < parts.y) return parts.x;  // a tall one has more room, not less
  return std::pow(parts.x, 1 - match) * std::pow(parts.y, match);
}

float Canvas::Length(Axis axis) const {
  return inWorld ? RectTransform::Length(axis) : On(axis, Screen::The().Size()) / Scale();
}

}  // namespace engine
