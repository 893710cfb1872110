#include "ui/widgets/text_ellipsis.h"

namespace quorvel {

REGISTER(TextEllipsis)

static void DropLastLetter(std::string& text) {
  while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
  if (!text.empty()) text.pop_back();
}

void TextEllipsis::Prepare(Painter& painter) {
  Label::Prepare(painter);
  const Anchoring* anchored = Owner().Anchored();
  if (!anchored) return;
  const float room = anchored->Area().width / painter.Pixel();
  if (text == fitted_ && room == room_) return;
  if (text != fitted_) whole_ = text;
  text = whole_;
  const float usual = std::exchange(size, smallest > 0 ? std::min(size, smallest) : size);
  std::string kept = text;
  while (!kept.empty() && Measure().x > room) {
    DropLastLetter(kept);
    text = kept + "...";
  }
  size = usual;
  fitted_ = text;
  room_ = room;
}

}  // namespace quorvel
