// A picture that stands in the scene.
#pragma once
#include "engine/draw/painter.h"

namespace engine {

class Sprite : public Visual {
 public:
  PicturePtr picture;
  Color color;
  Vec2 size;  // zero: as large as the object's area, else as the picture
  bool flipX = false, flipY = false;
  MaskMode mask = MaskMode::none;
  bool glow = false;
  MaterialPtr material;

  void Draw(Painter& painter) override;

  FIELDS(Sprite, Visual, picture, color, size, flipX, flipY, mask, glow, material)
};

}  // namespace engine
