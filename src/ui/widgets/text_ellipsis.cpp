/*
 * Shortens a text to the longest beginning that fits with its dots, and keeps the whole so that a
 * larger room can bring more back.
 */
#include "ui/widgets/text_ellipsis.h"

namespace quorvel {

REGISTER(TextEllipsis)

static std::string Beginning(const std::string& text, std::size_t length) {
  while (length > 0 && (text[length] & 0xC0) == 0x80) --length;  // in the middle of a letter
  return text.substr(0, length);
}

bool TextEllipsis::Fits(Vec2 room) {
  if (Measure().x <= room.x) return true;
  return wrap && Measure(room.x).y <= room.y;
}

void TextEllipsis::Prepare(Painter& painter) {
  Label::Prepare(painter);
  const Anchoring* anchored = Owner().Anchored();
  if (!anchored) return;
  const Rect area = anchored->Area();
  const Vec2 room = Vec2(area.width, area.height) * (1 / painter.Pixel());
  if (text == fitted_ && room == room_) return;
  // A text unlike the last result was set from outside and becomes the new whole; if only the room
  // changed, the old whole is cut again.
  if (text != fitted_) whole_ = text;
  text = whole_;
  const float usual = std::exchange(size, smallest > 0 ? std::min(size, smallest) : size);
  std::size_t fits = 0, isTooMuch = text.size();
  if (!Fits(room)) {
    // For 10 bytes with room for 6, it tries 5, 7 and 6, then stops at 6.
    while (isTooMuch - fits > 1) {
      const std::size_t middle = (fits + isTooMuch) / 2;
      text = Beginning(whole_, middle) + "...";
      (Fits(room) ? fits : isTooMuch) = middle;
    }
    text = Beginning(whole_, fits) + "...";
  }
  size = usual;
  fitted_ = text;
  room_ = room;
}

}  // namespace quorvel
