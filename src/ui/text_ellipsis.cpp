/*
 * Shortens a label letter by letter until it and its dots fit the rectangle's width in painter
 * pixels.
 */
#include "ui/text_ellipsis.h"

namespace quorvel {

REGISTER(TextEllipsis)

static void DropLastLetter(std::string& text) {
  while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
  // Trailing UTF-8 bytes went first, so this removes the lead byte: "é" loses A9, then C3.
  if (!text.empty()) text.pop_back();
}

void TextEllipsis::Prepare(Painter& painter) {
  Label::Prepare(painter);
  const Anchoring* anchored = Owner().Anchored();
  if (!anchored) return;
  const float room = anchored->Area().width / painter.Pixel();
  if (Measure().x <= room) return;
  std::string kept = text;
  do {
    DropLastLetter(kept);
    text = kept + "...";
  } while (!kept.empty() && Measure().x > room);
}

}  // namespace quorvel
