// The words of SVG. The renderer passes over a misspelt one in silence, and draws in black what should be
// red.
#pragma once
#include <string>

namespace art {

// What is wrong with such a name, and which one may be meant; mostly empty.
std::string ElementFault(const std::string& name);
// Other programs write more of these than we know, so only what looks like a known one is a fault.
std::string AttributeFault(const std::string& name);

}  // namespace art
