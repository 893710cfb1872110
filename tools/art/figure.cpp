#include "figure.h"

#include <algorithm>
#include <numbers>

namespace art {
namespace {

std::string Owner(const std::string& name) {
  return name.ends_with(inkEnding) ? name.substr(0, name.size() - inkEnding.size()) : name;
}

}  // namespace

const Part* Figure::Find(const std::string& name) const {
  auto found =
      std::find_if(sheet.parts.begin(), sheet.parts.end(), [&](const Part& p) { return p.name == name; });
  return found == sheet.parts.end() ? nullptr : &*found;
}

std::set<std::string> Figure::Below(const std::string& top) const {
  std::set<std::string> names;
  for (const Part& part : sheet.parts)
    for (const Part* at = &part; at; at = Find(at->parent))
      if (at->name == top) names.insert(part.name);
  return names;
}

bool Figure::IsShown(const Part& part, const Pose& pose) const {
  if (part.parent == "none") return false;
  if (part.slot.empty()) return true;
  auto pick = pose.picks.find(part.slot);
  if (pick != pose.picks.end()) return pick->second == part.name;
  auto first = std::find_if(sheet.parts.begin(), sheet.parts.end(),
                            [&](const Part& other) { return other.slot == part.slot; });
  return &*first == &part;
}

cairo_matrix_t Figure::Place(const Part& part, const Pose& pose) const {
  const Part* parent = Find(part.parent);
  cairo_matrix_t place;
  if (parent)
    place = Place(*parent, pose);
  else
    cairo_matrix_init_identity(&place);

  auto moved = pose.joints.find(part.name);
  if (moved == pose.joints.end()) return place;
  const Joint& joint = moved->second;
  cairo_matrix_translate(&place, part.pivot.x + joint.x, part.pivot.y + joint.y);
  cairo_matrix_rotate(&place, joint.turn * std::numbers::pi / 180);
  cairo_matrix_scale(&place, joint.scaleX, joint.scaleY);
  cairo_matrix_translate(&place, -part.pivot.x, -part.pivot.y);
  return place;
}

void Figure::Draw(Brush& brush, const Pose& pose, const std::set<std::string>* only) const {
  for (const Part& part : sheet.parts) {
    const Part* owner = Find(Owner(part.name));
    if (!owner || !IsShown(*owner, pose) || (only && !only->count(part.name))) continue;

    cairo_save(brush);
    cairo_matrix_t place = Place(*owner, pose);
    cairo_transform(brush, &place);
    cairo_scale(brush, 1 / sheet.scale, 1 / sheet.scale);
    cairo_set_operator(brush, part.glow ? CAIRO_OPERATOR_ADD : CAIRO_OPERATOR_OVER);
    cairo_set_source_surface(brush, part.picture.Get(), part.offsetX, part.offsetY);
    cairo_pattern_set_filter(cairo_get_source(brush), CAIRO_FILTER_GOOD);
    auto moved = pose.joints.find(owner->name);
    cairo_paint_with_alpha(brush, moved == pose.joints.end() ? 1 : std::clamp(moved->second.opacity, 0., 1.));
    cairo_restore(brush);
  }
}

}  // namespace art
