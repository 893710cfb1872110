/*
 * Looks a part up by name; the first match counts, and null means none.
 */
#include "part.h"

#include <algorithm>

namespace art {

const Part* Sheet::Find(const std::string& name) const {
  auto part = std::find_if(parts.begin(), parts.end(), [&](const Part& part) { return part.name == name; });
  return part == parts.end() ? nullptr : &*part;
}

}  // namespace art
