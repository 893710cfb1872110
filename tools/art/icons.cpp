/*
 * Makes two kinds of small pictures out of one sheet. Parts that the sheet lists as icons are only
 * scaled down. The planned heads are posed and drawn on a canvas, framed together, shrunk to
 * squares and given a rim of ink. Each drawing goes onto a canvas of the same size with the same
 * origin, so a box measured on one of them also fits the others.
 */
#include "icons.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "contour.h"
#include "figure.h"

namespace art {
namespace {

constexpr int around = 200;  // room for hair and hats that rise above the drawing
constexpr double rim = 6;    // of ink, in the icon's own pixels

// What is left out wins over what is added, as the erasing comes last.
std::set<std::string> PartsFor(const IconPlan& plan, const Figure& figure) {
  std::set<std::string> parts = figure.Below(plan.of);
  for (const std::string& part : plan.with) parts.merge(figure.Below(part));
  for (const std::string& part : plan.without)
    for (const std::string& name : figure.Below(part)) parts.erase(name);
  return parts;
}

Surface Shrunk(const Surface& head, const Box& frame, int size) {
  // One pixel more than the rim stays free on each side. With a size of 128, 114 pixels are left
  // for the frame, so a frame 228 wide is halved.
  double scale = (size - 2 * (rim + 1)) / std::max(frame.width, frame.height);
  Surface small(size, size);
  Brush brush(small);
  cairo_translate(brush, size / 2., size / 2.);
  cairo_scale(brush, scale, scale);
  // The middle of the frame, not of the head, lands in the middle of the icon. Heads that share a
  // frame thus keep their places relative to each other.
  brush.Put(head, -(frame.x + frame.width / 2.), -(frame.y + frame.height / 2.));
  return small;
}

// All below the head's middle ends in an arc, so that a body becomes shoulders.
Surface Cut(const Surface& body, const Box& head) {
  // A head 100 wide and 100 high leaves a bust 124 wide that reaches 82 below the head's middle.
  constexpr double width = 0.62, depth = 0.82;  // of the head's, from its middle
  Surface bust(body.Width(), body.Height());
  Brush brush(bust);
  const double x = head.x + head.width / 2., y = head.y + head.height / 2.;
  cairo_rectangle(brush, x - width * head.width, 0, 2 * width * head.width, y);
  cairo_save(brush);
  cairo_translate(brush, x, y);
  // Turns the unit circle into an ellipse. The restore below undoes the scale but keeps the path,
  // so rectangle and arc clip as one shape.
  cairo_scale(brush, width * head.width, depth * head.height);
  cairo_arc(brush, 0, 0, 1, 0, std::numbers::pi);
  cairo_restore(brush);
  cairo_clip(brush);
  brush.Put(body, 0, 0);
  return bust;
}

Part Small(const Part& part) {
  constexpr double most = 160;  // pixels, as large as a list shows it
  const Surface& whole = part.picture;
  // Never enlarges: 400 by 200 becomes 160 by 80, while 100 by 50 stays as it is.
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
  // The contour goes down first, so that the head covers all of it but the rim.
  brush.Put(Contour(head, rim), -ContourMargin(rim), -ContourMargin(rim));
  brush.Put(head, 0, 0);
  return icon;
}

Surface Drawn(const Sheet& sheet, const Pose& pose, const std::set<std::string>& parts) {
  Surface drawn(int(sheet.width) + 2 * around, int(sheet.height) + 2 * around);
  Brush brush(drawn);
  cairo_translate(brush, around, around);
  Figure(sheet).Draw(brush, pose, parts);
  return drawn;
}

// For whoever meets a singer for the first time: a head alone looks cut off where it is large.
Surface WithShoulders(const Sheet& sheet, const IconPlan& plan, const Pose& pose) {
  const Figure figure(sheet);
  Surface head = Drawn(sheet, pose, PartsFor(plan, figure));
  // `plan.of` has to name a part here, as the result is not checked. If its parent is no part,
  // such as "root", there is no body to add.
  const std::string body = sheet.Find(plan.of)->parent;
  if (!sheet.Find(body)) return head;
  IconPlan whole = plan;
  whole.of = body;
  Surface portrait = Cut(Drawn(sheet, pose, PartsFor(whole, figure)), head.InkedBox());
  // The whole head is painted once more over the cut body, so that long hair does not end at the
  // arc.
  Brush(portrait).Put(head, 0, 0);
  return portrait;
}

}  // namespace

Sheet Icons(const Sheet& sheet, const Rig& rig) {
  const IconPlan& plan = rig.icons;
  Sheet icons;
  icons.scale = sheet.scale;
  // Each listed name must be that of a part: the pointer is used unchecked.
  for (const std::string& name : sheet.icons) icons.parts.push_back(Small(*sheet.Find(name)));
  if (plan.of.empty()) return icons;
  // From pixels to drawing units: 256 pixels at a scale of 2 are 128 units.
  icons.width = icons.height = plan.size / sheet.scale;
  const std::set<std::string> parts = PartsFor(plan, Figure(sheet));

  auto add = [&](const std::string& name, const Surface& drawn, const Box& frame) {
    Part icon;
    icon.name = "icon." + name;
    icon.parent = "none";
    icon.pivot = {icons.width / 2, icons.height / 2};
    icon.picture = Rimmed(Shrunk(drawn, frame, plan.size));
    icons.parts.push_back(std::move(icon));
  };
  std::map<std::string, Surface> heads;
  Box frame;
  // All heads are drawn before the first is shrunk, because the frame is complete only after the
  // last.
  for (const auto& [name, pose] : plan.poses) {
    const Surface& head = heads.emplace(name, Drawn(sheet, rig.poses.at(pose), parts)).first->second;
    frame = Union(frame, head.InkedBox());
  }
  for (const auto& [name, head] : heads) add(name, head, frame);
  if (auto usual = plan.poses.find("neutral"); usual != plan.poses.end()) {
    const Surface portrait = WithShoulders(sheet, plan, rig.poses.at(usual->second));
    // Has a frame of its own, since the shoulders would make the shared one larger and all heads
    // smaller.
    add("portrait", portrait, portrait.InkedBox());
  }
  return icons;
}

}  // namespace art
