// For messages about names that nothing has.
#pragma once
#include <string>

namespace engine {

// "; did you mean Audio/gunDart?" for "Audio/gundart", or nothing when no file beside it is called alike.
std::string NearAsset(const std::string& path);

}  // namespace engine
