#include "sprite.h"

namespace engine {

REGISTER(Sprite)

void Sprite::Draw(Painter& painter) {
  if (!picture) return;
  Rect area;
  if (const Anchoring* anchored = Owner().Anchored(); anchored && size == Vec2()) {
    area = anchored->Area();
  } else {
    Vec2 extent = size == Vec2() ? picture->size * painter.Pixel() : size;
    area = {-picture->pivot.x * extent.x, -picture->pivot.y * extent.y, extent.x, extent.y};
  }
  if (flipX) area = {-area.x, area.y, -area.width, area.height};
  if (flipY) area = {area.x, -area.y, area.width, -area.height};
  painter.Use(material);
  painter.Use(mask);
  painter.Glow(glow);
  painter.Draw(*picture, area, color);
}

}  // namespace engine
