// How a camera turns places of the world into places of its picture.
#pragma once
#include "engine/objects/shapes.h"

namespace engine {

// A point becomes x, y and a distance; x and y divided by the distance lie between -1 and 1 in the picture.
struct Projection {
  struct Row {
    float x, y, z, one;
  };
  Row across{1, 0, 0, 0}, up{0, 1, 0, 0}, away{0, 0, 0, 1};

  Vec3 operator()(Vec3 p) const {
    auto value = [&](const Row& row) { return row.x * p.x + row.y * p.y + row.z * p.z + row.one; };
    return {value(across), value(up), value(away)};
  }
  // The same for points on the plane of a placed object.
  Projection On(const Placement& at) const {
    auto row = [&](const Row& r) {
      return Row{r.x * at.xx + r.y * at.xy, r.x * at.yx + r.y * at.yy, 0,
                 r.x * at.x + r.y * at.y + r.z * at.z + r.one};
    };
    return {row(across), row(up), row(away)};
  }
  // The same for what stands up from the plane at a place: its own y leads towards the camera's side of that
  // plane, and its depth along it.
  Projection StoodUp(Vec3 at) const {
    auto row = [&](const Row& r) {
      return Row{r.x, -r.z, r.y, r.y * (at.y - at.z) + r.z * (at.z + at.y) + r.one};
    };
    return {row(across), row(up), row(away)};
  }
  // The point on the plane z = 0 that is seen at a place of the picture.
  Vec2 OnGround(Vec2 seen) const {
    // seen.x * away = across and seen.y * away = up, two equations for x and y
    float a = across.x - seen.x * away.x, b = across.y - seen.x * away.y, c = seen.x * away.one - across.one;
    float d = up.x - seen.y * away.x, e = up.y - seen.y * away.y, f = seen.y * away.one - up.one;
    float whole = a * e - b * d;
    if (whole == 0) return {};
    return {(c * e - b * f) / whole, (a * f - c * d) / whole};
  }
};

}  // namespace engine
