// One picture with all parts of a sheet (`<name>.png`) and the list of what lies where (`<name>.atlas.json`).
#pragma once
#include <string>

#include "part.h"
#include "rig.h"

namespace art {

// Writes both files, or neither. `output` is their path without the endings.
void WriteAtlas(const Sheet& sheet, const Rig& rig, const std::string& output);
Sheet ReadAtlas(const std::string& output);

inline std::string ListPath(const std::string& output) { return output + ".atlas.json"; }

}  // namespace art
