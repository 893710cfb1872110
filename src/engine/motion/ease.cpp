/*
 * Turns a part of time into a part of the way, and finds an ease by its name or number. Eased
 * settles both ends first, then handles the special eases one by one; for the rest it works out a
 * slow-start curve and one of three forms from the place in the enum. So the enum's order, the
 * table `families` and the arithmetic in Eased have to change together.
 */
#include "ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/objects/read_text.h"

namespace engine {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Each family is written once, as its slow start. The other forms are mirrored from it.
float InSine(float t) { return 1 - std::cos(t * pi / 2); }
float InQuad(float t) { return t * t; }
float InCubic(float t) { return t * t * t; }
float InQuart(float t) { return t * t * t * t; }
float InQuint(float t) { return t * t * t * t * t; }
float InExpo(float t) { return std::exp2(10 * (t - 1)); }
float InCirc(float t) { return 1 - std::sqrt(1 - t * t); }
float InBack(float t) { return t * t * (2.70158f * t - 1.70158f); }  // draws back by a tenth first
float InElastic(float t) { return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f); }

// A ball that is let go: four arcs, each a quarter as high as the one before.
float OutBounce(float t) {
  constexpr float steepness = 7.5625f, part = 2.75f;
  if (t < 1 / part) return steepness * t * t;
  // This arc is lowest halfway, at 1.5 / 2.75, with 0.75. At its ends it meets 1, as 7.5625 * (0.5
  // / 2.75)² is 0.25.
  if (t < 2 / part) return steepness * (t - 1.5f / part) * (t - 1.5f / part) + 0.75f;
  if (t < 2.5f / part) return steepness * (t - 2.25f / part) * (t - 2.25f / part) + 0.9375f;
  return steepness * (t - 2.625f / part) * (t - 2.625f / part) + 0.984375f;
}
float InBounce(float t) { return 1 - OutBounce(1 - t); }

// There, back, and there to stay.
float Flash(float t) { return 1 - std::fabs(std::fmod(3 * t, 2.f) - 1); }

using Curve = float (*)(float);
constexpr Curve families[] = {InSine, InQuad, InCubic,   InQuart, InQuint,
                              InExpo, InCirc, InElastic, InBack,  InBounce};  // in the order of Ease

float Out(Curve in, float t) { return 1 - in(1 - t); }
// The second half is the first turned about the middle: InQuad gives 0.125 at 0.25 and 0.875 at
// 0.75.
float InOut(Curve in, float t) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

bool SameName(std::string_view a, std::string_view b) {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [&](char x, char y) { return lower(x) == lower(y); });
}

}  // namespace

float Eased(Ease ease, float t) {
  // The ends are settled here because not every curve meets them: InExpo(0) is 2^-10, not 0.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  switch (ease) {
    case Ease::standard: return Out(InQuad, t);
    case Ease::linear: return t;
    // The jump to 1 comes from the check above, once the time is over.
    case Ease::step: return 0;
    case Ease::flash: return Flash(t);
    case Ease::inFlash: return Flash(InQuad(t));
    case Ease::outFlash: return Flash(Out(InQuad, t));
    case Ease::inOutFlash: return Flash(InOut(InQuad, t));
    default: break;
  }
  // From inSine on, each family takes three values: in, out, inOut. For outBack, 27 - 2 = 25; 25 /
  // 3 = 8 picks InBack and 25 % 3 = 1 picks Out.
  int index = int(ease) - int(Ease::inSine);
  Curve in = families[index / 3];
  switch (index % 3) {
    case 0: return in(t);
    case 1: return Out(in, t);
    default: return InOut(in, t);
  }
}

Ease EaseNamed(std::string_view name, Ease otherwise) {
  if (const auto number = ReadNumber<int>(name))
    return *number >= int(Ease::linear) && *number <= int(Ease::step) ? Ease(*number) : otherwise;

  std::string_view names = EnumList(Ease{});  // "standard, linear, …"
  for (int value = 0; !names.empty(); ++value) {
    auto comma = names.find(',');
    if (SameName(names.substr(0, comma), name)) return Ease(value);
    // Two characters go, the comma and the space behind it; after the last name nothing is left
    // and the loop ends.
    names.remove_prefix(comma == names.npos ? names.size() : comma + 2);
  }
  return otherwise;
}

}  // namespace engine
