// Text that has been laid out: one quad for each glyph.
#pragma once
#include <vector>

#include "engine/draw/texture.h"

namespace engine {

struct GlyphQuad {
  const Texture* page;
  Rect area, uv;
  Color color;
};

struct TextLayout {
  std::vector<GlyphQuad> quads;
  Vec2 size;
  int characters = 0, lines = 0;
};

}  // namespace engine
