// One picture with all parts of a sheet (`<name>.png`) and the list of what lies where (`<name>.atlas.json`).
#pragma once
#include <string>

#include "part.h"
#include "rig.h"

namespace art {

// Puts the contour of every part that has one before all parts, so that it lies behind the whole figure.
void AddContours(Sheet& sheet);

// Adds the head icons that the rig plans: square pictures of one framing, so that they can replace each
// other.
void AddIcons(Sheet& sheet, const Rig& rig);

// Writes both files, or neither.
void WriteAtlas(const Sheet& sheet, const Rig& rig, const std::string& output);

Sheet ReadAtlas(const std::string& output);

inline std::string ListPath(const std::string& output) { return output + ".atlas.json"; }

}  // namespace art
