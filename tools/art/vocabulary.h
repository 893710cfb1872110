// The words of SVG. The renderer passes over a misspelt one in silence, and draws in black what should be
// red.
#pragma once
#include <string>

namespace art {

// "; did you mean fill?" for what looks like one of them but is none. Other programs write more than we know,
// so what is like nothing is empty, too.
std::string MisspeltElement(const std::string& name);
std::string MisspeltAttribute(const std::string& name);

}  // namespace art
