/*
 * Adds up and blends poses, and turns the names of eases into curves over time. A name is a form
 * followed by a curve, and both tables are searched for it, so a new row in either is at once
 * known to checking, suggestions and easing.
 */
#include "pose.h"

#include <cmath>
#include <numbers>
#include <string_view>
#include <vector>

#include "engine/objects/near_word.h"

namespace art {
namespace {

using Curve = double (*)(double);  // gathers speed from 0 to 1; the other forms are made from it

constexpr std::pair<std::string_view, Curve> curves[] = {
    {"Sine", [](double t) { return 1 - std::cos(t * std::numbers::pi / 2); }},
    {"Quad", [](double t) { return t * t; }},
    {"Cubic", [](double t) { return t * t * t; }},
    {"Quart", [](double t) { return t * t * t * t; }},
    {"Back", [](double t) { return t * t * (2.70158 * t - 1.70158); }},
    {"Elastic",
     [](double t) {
       // At 0 the formula would give about -.0005, so the ends are set apart.
       if (t <= 0 || t >= 1) return t;
       return -std::pow(2, 10 * t - 10) * std::sin((t * 10 - 10.75) * 2 * std::numbers::pi / 3);
     }},
};

double In(Curve curve, double t) { return curve(t); }
// The curve run backwards: "outQuad" at .25 is 1 - .75 * .75 = .4375.
double Out(Curve curve, double t) { return 1 - curve(1 - t); }
double InOut(Curve curve, double t) { return t < .5 ? In(curve, 2 * t) / 2 : .5 + Out(curve, 2 * t - 1) / 2; }

using Form = double (*)(Curve, double);
constexpr std::pair<std::string_view, Form> forms[] = {{"inOut", InOut}, {"in", In}, {"out", Out}};

struct Ease {
  Form form = In;
  Curve curve = nullptr;
};

// "outBack" is the form "out" of the curve "Back". Without a curve it is none of these.
Ease Find(std::string_view name) {
  for (auto [prefix, form] : forms)
    for (auto [ending, curve] : curves)
      if (name.starts_with(prefix) && name.substr(prefix.size()) == ending) return {form, curve};
  return {};
}

}  // namespace

// Scales and opacity count as differences from 1: a scale of 1.2 at strength .5 adds .1. Picks
// cannot be weighed, so those of `other` replace what was there at any strength.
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
  // Replaces the picks that Add has mixed: those of `from` hold until the way is complete.
  pose.picks = way < 1 ? from.picks : to.picks;
  return pose;
}

bool IsEase(const std::string& name) { return name == "linear" || name == "step" || Find(name).curve; }

std::string NearEase(const std::string& name) {
  std::vector<std::string> names = {"linear", "step"};
  for (auto& form : forms)
    for (auto& curve : curves) names.push_back(std::string(form.first) + std::string(curve.first));
  return engine::DidYouMean(name, std::vector<std::string_view>(names.begin(), names.end()));
}

// An unknown name runs evenly like "linear", so names are to be checked with IsEase beforehand.
double Eased(const std::string& name, double time) {
  if (name == "step") return time < 1 ? 0 : 1;
  Ease ease = Find(name);
  return ease.curve ? ease.form(ease.curve, time) : time;
}

}  // namespace art
