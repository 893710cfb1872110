// A fault in a drawing, a rig or a plan, told the way compilers tell it: file, line and reason.
#pragma once
#include <stdexcept>
#include <string>

namespace art {

class SourceError : public std::runtime_error {
 public:
  SourceError(const std::string& file, int line, const std::string& reason)
      : std::runtime_error(file + (line > 0 ? ":" + std::to_string(line) : "") + ": " + reason) {}
};

}  // namespace art
