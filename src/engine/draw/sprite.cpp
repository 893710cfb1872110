#include "sprite.h"

namespace engine {

REGISTER(Sprite)

Rect Sprite::Area(float pixel) const {
  Rect area;
  if (const Anchoring* anchored = Owner().Anchored(); anchored && size == Vec2()) {
    area = anchored->Area();
  } else {
    Vec2 extent = size == Vec2() && picture ? picture->size * pixel : size;
    Vec2 pivot = picture ? picture->pivot : Vec2(0.5f, 0.5f);
    area = {-pivot.x * extent.x, -pivot.y * extent.y, extent.x, extent.y};
  }
  if (flipX) area.x = -area.Right();
  if (flipY) area.y = -area.Top();
  return area;
}

void Sprite::Draw(Painter& painter) {
  if (!picture && mask != MaskMode::write) return;
  Rect area = Area(painter.Pixel());
  if (flipX) area = {area.Right(), area.y, -area.width, area.height};
  if (flipY) area = {area.x, area.Top(), area.width, -area.height};
  painter.Use(material);
  painter.Use(mask);
  painter.Glow(glow);
  picture ? painter.Draw(*picture, area, color) : painter.Fill(area, color);
}

}  // namespace engine
