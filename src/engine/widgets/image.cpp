#include "image.h"

#include <algorithm>

namespace engine {

REGISTER(Image, SetAmount)

namespace {

Rect Fitted(Vec2 shape, Rect area) {
  float scale = std::min(area.width / shape.x, area.height / shape.y);
  Vec2 size = shape * scale;
  return {area.x + (area.width - size.x) / 2, area.y + (area.height - size.y) / 2, size.x, size.y};
}

// The part of a rectangle that is filled so far.
Rect Part(Rect whole, FillWay way, float amount) {
  Rect part = whole;
  if (way == FillWay::right || way == FillWay::left) part.width *= amount;
  if (way == FillWay::up || way == FillWay::down) part.height *= amount;
  if (way == FillWay::left) part.x = whole.Right() - part.width;
  if (way == FillWay::down) part.y = whole.Top() - part.height;
  return part;
}

}  // namespace

void Image::Draw(Painter& painter) {
  float part = fill == FillWay::whole ? 1 : std::clamp(amount, 0.f, 1.f);
  if (color.a <= 0 || part <= 0) return;
  painter.Use(material);
  Rect area = Area();
  const Picture* shown = instead_ ? instead_.get() : picture.get();
  if (!shown) return painter.Fill(Part(area, fill, part), color);
  if (keepShape && shown->size.x > 0 && shown->size.y > 0) area = Fitted(shown->size, area);
  if (fill == FillWay::round && part < 1) return DrawRound(painter, *shown, area);
  if (fill == FillWay::whole || shown->IsPanel())  // a panel's rims stay whole: a bar that grows
    return painter.Draw(*shown, Part(area, fill, part), color);
  Rect cut = Part(area, fill, part);
  Vec2 corners[4] = {{cut.x, cut.y}, {cut.Right(), cut.y}, {cut.Right(), cut.Top()}, {cut.x, cut.Top()}};
  painter.Quad(shown->texture.get(), corners, Part(shown->uv, fill, part), color);
}

void Image::DrawRound(Painter& painter, const Picture& shown, Rect area) const {
  painter.Draw(shown, area, color);
}

}  // namespace engine
