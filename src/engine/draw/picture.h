// Named pictures on textures.
#pragma once
#include <memory>
#include <string>

#include "engine/draw/texture.h"
#include "engine/objects/shapes.h"

namespace engine {

// A part of a texture, as templates name it: "@ui/kit/button.go" is the part "button.go" of the atlas
// "ui/kit".
class Picture : public Asset {
 public:
  TexturePtr texture;
  Rect uv{0, 0, 1, 1};  // on the texture, from its lower left corner
  Vec2 size;            // in pixels of the reported screen
  Vec2 pivot{0.5f, 0.5f};
  // Widths of the fixed rims when the picture is stretched as a nine-part panel.
  float left = 0, bottom = 0, right = 0, top = 0;

  static std::shared_ptr<Picture> Of(TexturePtr texture);  // all of it
  bool IsPanel() const { return left > 0 || bottom > 0 || right > 0 || top > 0; }
};
using PicturePtr = std::shared_ptr<Picture>;

}  // namespace engine
