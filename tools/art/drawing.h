// A drawing becomes a sheet of parts: each group with `data-part` is one.
//
//   <g id="head" data-part="torso" data-pivot="320 450">   hangs on the torso, turns about this point
//   data-slot="eyes"           one of several eyes            data-swing="60 6"   lags behind and swings out
//   data-depth="0.4"           moves less with the camera     data-glow="yes"     is light
//   data-border="40 40 40 40"  rims of a stretching panel     data-ink="7"        contour of its own
//   data-mirror="-40 1240"     ends there and goes on as in a mirror; the root says it for all parts, "no"
//   for one
//
// The root element may say `data-scale` (pixels a unit), `data-ink` (contour of all parts without a slot),
// `data-foot="x y"` (the point that stands on the floor) and `data-icons="glove hat"` (parts that lists
// show).
#pragma once
#include <string>

#include "part.h"

namespace art {

// A drawing without parts is one part of its own size, named after the file.
Sheet Draw(const std::string& drawing, const std::string& defs);

}  // namespace art
