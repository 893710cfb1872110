/*
 * Lays out a text and hands the layout to the painter. Draw works out the box in pixels of the
 * reported screen, and LayOutFor renews the kept layout only when something it depends on has
 * changed. Measured builds a separate layout, so measuring does not disturb the one being drawn.
 * UsedFont must run before LayOutFor, which dereferences the font without a check.
 */
#include "label.h"

namespace engine {

REGISTER(Label, SetText)

Font* Label::UsedFont() {
  if (!font) font = Font::Usual();
  return font.get();
}

TextLayout Label::Measured(float width) {
  TextLayout measured;
  if (Font* used = UsedFont()) LayOut(measured, *used, text, *this, width);
  return measured;
}

Vec2 Label::Measure(float width) { return Measured(width).size; }

int Label::Letters() { return Measured().characters; }

LetterPlace Label::Find(std::size_t byte) {
  const Anchoring* anchored = Owner().Anchored();
  Font* used = UsedFont();
  return used && anchored ? FindLetter(*used, text, byte, *this, anchored->Area().width) : LetterPlace();
}

void Label::LayOutFor(Vec2 box, float fitting, float sharpness) {
  const TextStyle& style = *this;
  const int turn = Font::Turn();
  const Request& last = laidOut_;
  if (last.text == text && last.style == style && last.font == font && last.box == box &&
      last.smallest == fitting && last.sharpness == sharpness && last.turn == turn)
    return;
  laidOut_ = {text, style, font, box, fitting, sharpness, turn};
  TextStyle fitted = style;
  if (fitting > 0) fitted.size = SizeToFit(*font, text, style, box, fitting);
  LayOut(layout_, *font, text, fitted, box.x, sharpness);
}

void Label::Draw(Painter& painter) {
  if (!UsedFont() || text.empty()) return;
  const Anchoring* anchored = Owner().Anchored();
  Rect area = anchored ? anchored->Area() : Rect();
  // Where a pixel is 0.01, an area of 2 by 1 becomes a box of 200 by 100.
  Vec2 box = Vec2(area.width, area.height) * (1 / painter.Pixel());

  LayOutFor(box, anchored ? smallest : 0, painter.Sharpness());

  // Without an area, the text stands around the object's position as it is aligned.
  float free = box.y - layout_.size.y;
  // With a box 100 high and a text 40 high, 60 are free: top lifts the text by 60, middle by 30,
  // bottom by 0.
  float up = level == Level::top ? free : level == Level::bottom ? 0 : free / 2;
  float along = anchored                ? 0
                : align == Align::left  ? 0
                : align == Align::right ? -layout_.size.x
                                        : -layout_.size.x / 2;
  painter.Use(material);
  painter.Draw(layout_, Vec2(area.x, area.y) + Vec2(along, up) * painter.Pixel());
}

}  // namespace engine
