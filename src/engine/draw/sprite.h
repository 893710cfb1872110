// A picture that stands in the scene.
#pragma once
#include "engine/draw/painter.h"

namespace engine {

class Sprite : public Tinted {
 public:
  PicturePtr picture;
  Vec2 size;  // zero: as large as the object's area, else as the picture
  bool flipX = false, flipY = false;
  MaskMode mask = MaskMode::none;  // one that is written needs no picture
  bool glow = false;

  void Draw(Painter& painter) override;
  Rect Area(float pixel) const override;

  FIELDS(Sprite, Tinted, picture, size, flipX, flipY, mask, glow)
};

}  // namespace engine
