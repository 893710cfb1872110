// A texture with named parts, as the content build makes it from a drawing.
#pragma once
#include <map>
#include <string>

#include "engine/draw/picture.h"

namespace engine {

class Atlas : public Asset, public std::enable_shared_from_this<Atlas> {
 public:
  TexturePtr texture;
  float scale = 1;                       // pixels of the texture for each one of the drawing
  std::map<std::string, Picture> parts;  // but those in several pieces, which only a Figure can show

  PicturePtr Find(const std::string& part);  // keeps the atlas, too
  Rect On(const Rect& pixels) const;  // a place of the texture, counted from its top, as pictures tell it
};
using AtlasPtr = std::shared_ptr<Atlas>;

// Whether this is what loading gives in place of a missing picture: squares that nobody overlooks.
bool IsStandIn(const PicturePtr& picture);

}  // namespace engine
