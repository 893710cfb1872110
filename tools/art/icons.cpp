#include "icons.h"

#include <algorithm>
#include <cmath>

#include "contour.h"
#include "figure.h"

namespace art {
namespace {

constexpr int around = 200;  // room for hair and hats that rise above the drawing
constexpr double rim = 6;    // of ink, in the icon's own pixels

std::set<std::string> PartsFor(const IconPlan& plan, const Figure& figure) {
  std::set<std::string> parts = figure.Below(plan.of);
  for (const std::string& part : plan.with) parts.merge(figure.Below(part));
  for (const std::string& part : plan.without)
    for (const std::string& name : figure.Below(part)) parts.erase(name);
  return parts;
}

Surface Shrunk(const Surface& head, const Box& frame, int size) {
  double scale = (size - 2 * (rim + 1)) / std::max(frame.width, frame.height);
  Surface small(size, size);
  Brush brush(small);
  cairo_translate(brush, size / 2., size / 2.);
  cairo_scale(brush, scale, scale);
  brush.Put(head, -(frame.x + frame.width / 2.), -(frame.y + frame.height / 2.));
  return small;
}

Part Small(const Part& part) {
  constexpr double most = 160;  // pixels, as large as a list shows it
  const Surface& whole = part.picture;
  const double scale = std::min(1., most / std::max(whole.Width(), whole.Height()));
  Part icon;
  icon.name = "icon." + part.name;
  icon.parent = "none";
  icon.picture = Surface(int(std::ceil(whole.Width() * scale)), int(std::ceil(whole.Height() * scale)));
  Brush brush(icon.picture);
  cairo_scale(brush, scale, scale);
  brush.Put(whole, 0, 0);
  return icon;
}

Surface Rimmed(const Surface& head) {
  Surface icon(head.Width(), head.Height());
  Brush brush(icon);
  brush.Put(Contour(head, rim), -ContourMargin(rim), -ContourMargin(rim));
  brush.Put(head, 0, 0);
  return icon;
}

}  // namespace

Sheet Icons(const Sheet& sheet, const Rig& rig) {
  const IconPlan& plan = rig.icons;
  Sheet icons;
  icons.scale = sheet.scale;
  for (const std::string& name : sheet.icons) icons.parts.push_back(Small(*sheet.Find(name)));
  if (plan.of.empty()) return icons;
  icons.width = icons.height = plan.size / sheet.scale;
  Figure figure(sheet);
  std::set<std::string> parts = PartsFor(plan, figure);

  std::map<std::string, Surface> heads;
  Box frame;
  for (const auto& [name, pose] : plan.poses) {
    Surface head(int(sheet.width) + 2 * around, int(sheet.height) + 2 * around);
    Brush brush(head);
    cairo_translate(brush, around, around);
    figure.Draw(brush, rig.poses.at(pose), parts);
    frame = Union(frame, head.InkedBox());
    heads.emplace(name, std::move(head));
  }

  for (const auto& [name, head] : heads) {
    Part icon;
    icon.name = "icon." + name;
    icon.parent = "none";
    icon.pivot = {icons.width / 2, icons.height / 2};
    icon.picture = Rimmed(Shrunk(head, frame, plan.size));
    icons.parts.push_back(std::move(icon));
  }
  return icons;
}

}  // namespace art
