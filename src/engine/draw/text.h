// Lays out text: where each letter stands, and how much room a text takes. Measuring needs no window.
#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/font.h"
#include "engine/objects/shapes.h"

namespace engine {

ENUM(Align, left, center, right)

// Lengths are pixels of the reported screen.
struct TextStyle {
  float size = 40;
  Color color;
  Align align = Align::center;
  bool wrap = true;         // at the width that is given to LayOut
  bool tags = true;         // <color=#FFD040>…</color>; switch them off for what other players wrote
  bool evenDigits = false;  // so that a running counter does not tremble
  float lineHeight = 1.2f;  // for text of the size 1
  float outline = 0;
  Color outlineColor{0.14f, 0.09f, 0.25f};
  Vec2 shadow;  // none when zero
  Color shadowColor{0.14f, 0.09f, 0.25f, 0.5f};
  int shown = -1;  // only so many letters are drawn, for speech that appears as it is spoken; -1: all

  bool operator==(const TextStyle&) const = default;
};

struct GlyphQuad {
  const Texture* page;
  Rect area, uv;
  Color color;
};

// Kept by whoever draws the text, which then needs no memory to lay it out anew. The origin is the lower left
// corner of the text's box.
struct TextLayout {
  std::vector<GlyphQuad> quads;
  Vec2 size;
  int characters = 0, lines = 0;
  bool cutsWord = false;  // because it was wider than a line
};

// With a width, lines are aligned within it and, if the style says so, broken at it. `sharpness` is the
// number of picture pixels for each pixel of the reported screen; with 0 the text is only measured.
void LayOut(TextLayout& into, Font& font, std::string_view utf8, const TextStyle& style, float width = 0,
            float sharpness = 0);

// Where the letter that begins at this byte stands: so far along its line, and on which of them.
struct LetterPlace {
  float along = 0;
  int line = 0;
};
LetterPlace FindLetter(Font& font, std::string_view utf8, std::size_t byte, const TextStyle& style,
                       float width);

// The largest size, not above the style's own, at which the text fits into the box.
float SizeToFit(Font& font, std::string_view utf8, TextStyle style, Vec2 box, float smallest);

}  // namespace engine
