// The values of SVG: colours, numbers, turns and paths. The renderer leaves out in silence what it cannot
// read.
#pragma once
#include <string>

namespace art {

// "#F0G" is no colour; mostly empty.
std::string ValueFault(const std::string& attribute, const std::string& text);

}  // namespace art
