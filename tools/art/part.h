// One cut-out piece of a drawing: what it looks like, what it hangs on and where it turns.
// Places are in drawing units, y down; `offsetX`, `offsetY` and the picture are in pixels of the scaled
// drawing.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "surface.h"

namespace art {

struct Point {
  double x = 0, y = 0;
};

struct Part {
  std::string name;
  std::string
      parent;        // another part, "root" for the figure itself, "none" if it is not drawn with the figure
  std::string slot;  // parts of one slot are alternatives, the first is shown

  Point pivot;
  std::optional<double> depth;                  // how far it moves with the camera
  std::optional<std::array<double, 4>> border;  // rims of a panel that stretches: left, top, right, bottom
  std::optional<std::array<double, 2>> swing;   // stiffness and damping of its spring
  std::optional<std::array<double, 2>> mirror;  // it ends there, left and right, and goes on as in a mirror
  bool glow = false;                            // light: added to what lies beneath
  double ink = 0;                               // width of the contour round it

  int offsetX = 0, offsetY = 0;  // where the picture starts
  Surface picture;
};

// A figure, or a set of pictures that share one source.
struct Sheet {
  double width = 0, height = 0, scale = 1;
  Point foot;
  std::vector<Part> parts;
  std::vector<std::string> icons;  // the parts that lists show

  const Part* Find(const std::string& name) const;
};

inline const std::string inkEnding = ".ink";  // the contour of "head" is the part "head.ink"

}  // namespace art
