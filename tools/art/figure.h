// Puts the parts of a sheet together in a pose, the way the game does: for head icons, pose sheets and
// galleries.
#pragma once
#include <set>
#include <string>

#include "part.h"
#include "pose.h"

namespace art {

class Figure {
 public:
  explicit Figure(const Sheet& sheet) : sheet(sheet) {}

  // Draws with the drawing's units as the brush's units. `only`, if given, names the parts to draw.
  void Draw(Brush& brush, const Pose& pose, const std::set<std::string>* only = nullptr) const;

  // The part and everything that hangs on it.
  std::set<std::string> Below(const std::string& part) const;

 private:
  const Part* Find(const std::string& name) const;
  cairo_matrix_t Place(const Part& part, const Pose& pose) const;
  bool IsShown(const Part& part, const Pose& pose) const;

  const Sheet& sheet;
};

}  // namespace art
