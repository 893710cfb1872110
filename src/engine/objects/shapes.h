// Points, colours and placements. Everywhere y points up and turns are degrees, counterclockwise.
#pragma once
#include <cmath>
#include <numbers>
#include <optional>

#include "reflect.h"

namespace engine {

// What the functions of <cmath> take, and what they give.
constexpr float Radians(float degrees) { return degrees * (std::numbers::pi_v<float> / 180); }
constexpr float Degrees(float radians) { return radians * (180 / std::numbers::pi_v<float>); }

struct Vec2 : Record {
  float x = 0, y = 0;

  constexpr Vec2(float x, float y) : x(x), y(y) {}
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  bool operator==(const Vec2& o) const { return x == o.x && y == o.y; }
  float Length() const { return std::hypot(x, y); }

  FIELDS(Vec2, Record, x, y)
};

struct Vec3 : Record {
  float x = 0, y = 0, z = 0;

  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}
  Vec2 Flat() const { return {x, y}; }
  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  bool operator==(const Vec3& o) const { return x == o.x && y == o.y && z == o.z; }

  FIELDS(Vec3, Record, x, y, z)
};

// Straight (not premultiplied) colour, each part from 0 to 1. In JSON also "#RRGGBB" or "#RRGGBBAA".
struct Color : Record {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  bool operator==(const Color& o) const { return r == o.r && g == o.g && b == o.b && a == o.a; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  static std::optional<Color> FromText(std::string_view text);  // none when it is no colour

  FIELDS(Color, Record, r, g, b, a)
};

// A rectangle from its lower left corner.
struct Rect : Record {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }

  FIELDS(Rect, Record, x, y, width, height)
};

// Where something stands on a plane: turned, scaled and moved. A * B applies B first.
struct Placement {
  float xx = 1, xy = 0, yx = 0, yy = 1;  // columns: where (1, 0) and (0, 1) lead
  float x = 0, y = 0, z = 0;

  static Placement Of(Vec3 position, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y, position.z};
    float angle = Radians(degrees), c = std::cos(angle), s = std::sin(angle);
    return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, position.x, position.y, position.z};
  }
  Vec2 operator()(Vec2 p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y}; }
  Vec3 Origin() const { return {x, y, z}; }
  Placement operator*(const Placement& o) const {
    Vec2 origin = (*this)({o.x, o.y});
    return {xx * o.xx + yx * o.xy,
            xy * o.xx + yy * o.xy,
            xx * o.yx + yx * o.yy,
            xy * o.yx + yy * o.yy,
            origin.x,
            origin.y,
            z + o.z};
  }
  Placement Inverse() const {
    float d = xx * yy - yx * xy;
    d = d == 0 ? 0 : 1 / d;
    Placement to{yy * d, -xy * d, -yx * d, xx * d, 0, 0, -z};
    Vec2 origin = to({x, y});
    to.x = -origin.x;
    to.y = -origin.y;
    return to;
  }
};

}  // namespace engine
