// Puts the parts of a sheet together in a pose, the way the game does: for head icons, pose sheets and
// galleries.
#pragma once
#include <optional>
#include <set>
#include <string>

#include "part.h"
#include "pose.h"

namespace art {

struct PlacedPart {
  cairo_matrix_t place;  // on the drawing
  double opacity;
};

class Figure {
 public:
  explicit Figure(const Sheet& sheet) : sheet_(sheet) {}

  std::set<std::string> All() const;
  std::set<std::string> Below(const std::string& part) const;  // it and everything that hangs on it

  // Draws the named parts, with the drawing's units as the brush's units.
  void Draw(Brush& brush, const Pose& pose, const std::set<std::string>& parts) const;
  void Draw(Brush& brush, const Pose& pose) const { Draw(brush, pose, All()); }

  std::optional<PlacedPart> Place(const Part& part, const Pose& pose) const;  // none: it is not seen

 private:
  cairo_matrix_t PlaceOf(const Part& part, const Pose& pose) const;
  bool IsShown(const Part& part, const Pose& pose) const;

  const Sheet& sheet_;
};

}  // namespace art
