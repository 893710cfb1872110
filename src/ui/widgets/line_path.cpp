#include "ui/widgets/line_path.h"

#include <cmath>

namespace quorvel {

REGISTER(LinePath)

void LinePath::Draw(Painter& painter) {
  for (std::size_t i = 1; i < points.size(); ++i) {
    const Vec2 from = points[i - 1], to = points[i], way = to - from;
    const float length = std::hypot(way.x, way.y);
    if (length == 0) continue;
    const Vec2 along = way * (width / 2 / length), aside{-along.y, along.x};
    // Each piece reaches half a width beyond its ends, which fills the corners.
    const Vec2 corners[] = {from - along - aside, to + along - aside, to + along + aside,
                            from - along + aside};
    painter.Quad(nullptr, corners, {}, color);
  }
}

}  // namespace quorvel
