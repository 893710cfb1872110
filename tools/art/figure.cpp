#include "figure.h"

#include <algorithm>
#include <numbers>

namespace art {
namespace {

// The part that moves this one: a contour follows the part that it surrounds.
std::string Mover(const std::string& name) {
  return name.ends_with(inkEnding) ? name.substr(0, name.size() - inkEnding.size()) : name;
}

Joint JointOf(const std::string& part, const Pose& pose) {
  auto joint = pose.joints.find(part);
  return joint == pose.joints.end() ? Joint{} : joint->second;
}

void Move(cairo_matrix_t& place, const Point& pivot, const Joint& joint) {
  cairo_matrix_translate(&place, pivot.x + joint.x, pivot.y + joint.y);
  cairo_matrix_rotate(&place, joint.turn * std::numbers::pi / 180);
  cairo_matrix_scale(&place, joint.scaleX, joint.scaleY);
  cairo_matrix_translate(&place, -pivot.x, -pivot.y);
}

}  // namespace

std::set<std::string> Figure::All() const {
  std::set<std::string> names;
  for (const Part& part : sheet_.parts) names.insert(part.name);
  return names;
}

std::set<std::string> Figure::Below(const std::string& top) const {
  std::set<std::string> names;
  for (const Part& part : sheet_.parts)
    for (const Part* at = &part; at; at = sheet_.Find(at->parent))
      if (at->name == top) names.insert(part.name);
  return names;
}

bool Figure::IsShown(const Part& part, const Pose& pose) const {
  if (part.parent == "none") return false;
  if (part.slot.empty()) return true;
  auto pick = pose.picks.find(part.slot);
  if (pick != pose.picks.end()) return pick->second == part.name;
  auto first = std::find_if(sheet_.parts.begin(), sheet_.parts.end(),
                            [&](const Part& other) { return other.slot == part.slot; });
  return &*first == &part;
}

cairo_matrix_t Figure::PlaceOf(const Part& part, const Pose& pose) const {
  cairo_matrix_t place;
  cairo_matrix_init_identity(&place);
  if (const Part* parent = sheet_.Find(part.parent))
    place = PlaceOf(*parent, pose);
  else
    Move(place, sheet_.foot, JointOf(Pose::whole, pose));
  Move(place, part.pivot, JointOf(part.name, pose));
  return place;
}

std::optional<PlacedPart> Figure::Place(const Part& part, const Pose& pose) const {
  const Part* mover = sheet_.Find(Mover(part.name));
  if (!mover || !IsShown(*mover, pose)) return {};
  return PlacedPart{PlaceOf(*mover, pose), JointOf(mover->name, pose).opacity};
}

void Figure::Draw(Brush& brush, const Pose& pose, const std::set<std::string>& parts) const {
  for (const Part& part : sheet_.parts) {
    const auto placed = parts.count(part.name) ? Place(part, pose) : std::nullopt;
    if (!placed) continue;
    std::vector<cairo_matrix_t> views(1);
    cairo_matrix_init_identity(&views[0]);
    if (part.mirror)
      for (double edge : *part.mirror) cairo_matrix_init(&views.emplace_back(), -1, 0, 0, 1, 2 * edge, 0);
    for (const cairo_matrix_t& view : views) {
      cairo_save(brush);
      cairo_transform(brush, &view);
      cairo_transform(brush, &placed->place);
      cairo_scale(brush, 1 / sheet_.scale, 1 / sheet_.scale);
      cairo_set_operator(brush, part.glow ? CAIRO_OPERATOR_ADD : CAIRO_OPERATOR_OVER);
      brush.Put(part.picture, part.offsetX, part.offsetY, placed->opacity);
      cairo_restore(brush);
    }
  }
}

}  // namespace art
