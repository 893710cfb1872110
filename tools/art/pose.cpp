#include "pose.h"

#include <cmath>
#include <functional>
#include <numbers>

namespace art {
namespace {

using Curve = std::function<double(double)>;  // accelerates from 0 to 1; the other forms are made from it

const std::map<std::string, Curve>& Curves() {
  static const std::map<std::string, Curve> curves = {
      {"Sine", [](double t) { return 1 - std::cos(t * std::numbers::pi / 2); }},
      {"Quad", [](double t) { return t * t; }},
      {"Cubic", [](double t) { return t * t * t; }},
      {"Quart", [](double t) { return t * t * t * t; }},
      {"Back", [](double t) { return t * t * (2.70158 * t - 1.70158); }},
      {"Elastic",
       [](double t) {
         if (t <= 0 || t >= 1) return t;
         return -std::pow(2, 10 * t - 10) * std::sin((t * 10 - 10.75) * 2 * std::numbers::pi / 3);
       }},
  };
  return curves;
}

double In(const Curve& curve, double t) { return curve(t); }
double Out(const Curve& curve, double t) { return 1 - curve(1 - t); }
double InOut(const Curve& curve, double t) {
  return t < .5 ? In(curve, 2 * t) / 2 : .5 + Out(curve, 2 * t - 1) / 2;
}

using Form = double (*)(const Curve&, double);
constexpr std::pair<const char*, Form> forms[] = {{"inOut", InOut}, {"in", In}, {"out", Out}};

}  // namespace

void Pose::Add(const Pose& other, double strength) {
  for (const auto& [part, move] : other.joints) {
    Joint& joint = joints[part];
    joint.turn += move.turn * strength;
    joint.x += move.x * strength;
    joint.y += move.y * strength;
    joint.scaleX += (move.scaleX - 1) * strength;
    joint.scaleY += (move.scaleY - 1) * strength;
    joint.opacity += (move.opacity - 1) * strength;
  }
  for (const auto& [slot, part] : other.picks) picks[slot] = part;
}

Pose Between(const Pose& from, const Pose& to, double way) {
  Pose pose;
  pose.Add(to, way);
  pose.Add(from, 1 - way);
  pose.picks = way < 1 ? from.picks : to.picks;
  return pose;
}

bool IsEase(const std::string& name) {
  if (name == "linear" || name == "step") return true;
  for (const auto& [prefix, form] : forms)
    if (name.starts_with(prefix) && Curves().count(name.substr(std::char_traits<char>::length(prefix))))
      return true;
  return false;
}

double Eased(const std::string& ease, double time) {
  if (ease == "step") return time < 1 ? 0 : 1;
  for (const auto& [prefix, form] : forms) {
    if (!ease.starts_with(prefix)) continue;
    auto curve = Curves().find(ease.substr(std::char_traits<char>::length(prefix)));
    if (curve != Curves().end()) return form(curve->second, time);
  }
  return time;
}

}  // namespace art
