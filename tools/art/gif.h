// Animated pictures: up to 255 colours, and places that nothing covers.
#pragma once
#include <string>
#include <vector>

#include "surface.h"

namespace art {

// They are all of one size, and go round for ever. `delay` is in hundredths of a second.
void WriteGif(const std::vector<Surface>& pictures, int delay, const std::string& path);

}  // namespace art
