/*
 * Measures a widget on the reported screen and widens what is smaller than a thumb, by half on
 * either side, so that its middle stays where it is.
 */
#include "engine/widgets/reach.h"

#include <algorithm>

#include "engine/draw/seen_places.h"

namespace engine {

static Rect Grown(const Rect& area, Vec2 least) {
  const Vec2 more{std::max(least.x - area.width, 0.f), std::max(least.y - area.height, 0.f)};
  return {area.x - more.x / 2, area.y - more.y / 2, area.width + more.x, area.height + more.y};
}

Rect OnScreen(const Widget& widget) {
  const Rect own = widget.Area();
  const Vec2 a = ToScreen(widget.Owner(), {own.x, own.y}),
             b = ToScreen(widget.Owner(), {own.Right(), own.Top()});
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

Rect ReachOf(const Widget& widget) {
  const Rect own = widget.Area(), seen = OnScreen(widget);
  if (seen.width <= 0 || seen.height <= 0) return own;
  // The thumb is converted to own units by the scale on screen: 50 units drawn 25 wide need at
  // least 300.
  return Grown(own, Vec2(thumb, thumb) * Vec2(own.width / seen.width, own.height / seen.height));
}

Rect ReachOnScreen(const Widget& widget) { return Grown(OnScreen(widget), {thumb, thumb}); }

}  // namespace engine
