#include "image.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

REGISTER(Image, SetAmount)

namespace {

Rect Fitted(Vec2 shape, Rect area) {
  float scale = std::min(area.width / shape.x, area.height / shape.y);
  Vec2 size = shape * scale;
  return {area.x + (area.width - size.x) / 2, area.y + (area.height - size.y) / 2, size.x, size.y};
}

// The part of a rectangle that is filled so far.
Rect Filled(Rect whole, FillWay way, float amount) {
  Rect part = whole;
  if (way == FillWay::right || way == FillWay::left) part.width *= amount;
  if (way == FillWay::up || way == FillWay::down) part.height *= amount;
  if (way == FillWay::left) part.x = whole.Right() - part.width;
  if (way == FillWay::down) part.y = whole.Top() - part.height;
  return part;
}

// Where a hand from the middle meets the rim of a picture, after a part of its way round.
Vec2 OnRim(float part) {
  float angle = part * 2 * std::numbers::pi_v<float>;
  Vec2 hand{std::sin(angle), std::cos(angle)};
  return Vec2(0.5f, 0.5f) + hand * (0.5f / std::max(std::abs(hand.x), std::abs(hand.y)));
}

}  // namespace

void Image::Draw(Painter& painter) {
  float part = fill == FillWay::whole ? 1 : std::clamp(amount, 0.f, 1.f);
  if (color.a <= 0 || part <= 0) return;
  painter.Use(material);
  Rect area = Area();
  const Picture* shown = instead_ ? instead_.get() : picture.get();
  if (!shown) return painter.Fill(Filled(area, fill, part), color);
  if (keepShape && shown->size.x > 0 && shown->size.y > 0) area = Fitted(shown->size, area);
  if (part == 1) return painter.Draw(*shown, area, color);
  if (fill == FillWay::round) return DrawRound(painter, *shown, area, part);
  if (shown->IsPanel())
    return painter.Draw(*shown, Filled(area, fill, part), color);  // a bar with both its ends
  Rect cut = Filled({0, 0, 1, 1}, fill, part);
  Vec2 places[4] = {{cut.x, cut.y}, {cut.Right(), cut.y}, {cut.Right(), cut.Top()}, {cut.x, cut.Top()}};
  painter.Part(*shown, area, places, color);
}

// A triangle for each eighth that is full, which all end at a corner or at the middle of a side, and one for
// the rest.
void Image::DrawRound(Painter& painter, const Picture& shown, Rect area, float part) const {
  constexpr float eighth = 0.125f;
  for (float from = 0; from < part; from += eighth) {
    Vec2 to = OnRim(std::min(from + eighth, part));
    Vec2 places[4] = {{0.5f, 0.5f}, OnRim(from), to, to};
    painter.Part(shown, area, places, color);
  }
}

}  // namespace engine
