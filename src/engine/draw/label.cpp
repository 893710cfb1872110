#include "label.h"

namespace engine {

REGISTER(Label, SetText)

Font* Label::UsedFont() {
  if (!font) font = Font::Usual();
  return font.get();
}

Vec2 Label::Measure(float width) {
  if (Font* used = UsedFont()) LayOut(layout_, *used, text, *this, width);
  return layout_.size;
}

int Label::Letters() {
  Measure();
  return layout_.characters;
}

LetterPlace Label::Find(std::size_t byte) {
  const Anchoring* anchored = Owner().Anchored();
  Font* used = UsedFont();
  return used && anchored ? FindLetter(*used, text, byte, *this, anchored->Area().width) : LetterPlace();
}

void Label::Draw(Painter& painter) {
  Font* used = UsedFont();
  if (!used || text.empty()) return;
  const Anchoring* anchored = Owner().Anchored();
  Rect area = anchored ? anchored->Area() : Rect();
  Vec2 box = Vec2(area.width, area.height) * (1 / painter.Pixel());

  TextStyle style = *this;
  if (anchored && smallest > 0) style.size = SizeToFit(*used, text, style, box, smallest);
  LayOut(layout_, *used, text, style, box.x, painter.Sharpness());

  // Without an area, the text stands around the object's position as it is aligned.
  float free = box.y - layout_.size.y;
  float up = level == Level::top ? free : level == Level::bottom ? 0 : free / 2;
  float along = anchored                ? 0
                : align == Align::left  ? 0
                : align == Align::right ? -layout_.size.x
                                        : -layout_.size.x / 2;
  painter.Use(material);
  painter.Draw(layout_, Vec2(area.x, area.y) + Vec2(along, up) * painter.Pixel());
}

}  // namespace engine
