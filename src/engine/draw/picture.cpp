/*
 * Makes a picture of a whole texture, reading its size before the pointer is moved away.
 */
#include "picture.h"

namespace engine {

PicturePtr Picture::Of(TexturePtr texture) {
  auto picture = std::make_shared<Picture>();
  picture->size = {float(texture->Width()), float(texture->Height())};
  picture->texture = std::move(texture);
  return picture;
}

}  // namespace engine
