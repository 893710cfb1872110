// The ink round a figure: the silhouette of a part, grown on all sides and filled with one colour. Drawn
// behind all parts it gives one contour round the whole figure in every pose.
#pragma once
#include "part.h"

namespace art {

inline constexpr std::uint32_t inkColour = 0x241640;

// The result is larger than the silhouette by ContourMargin on every side.
int ContourMargin(double radius);
Surface Contour(const Surface& silhouette, double radius, std::uint32_t colour = inkColour);

// Puts the contour of every part that has one before all parts, so that it lies behind the whole figure.
void AddContours(Sheet& sheet);

}  // namespace art
