// A fault in a text that a person wrote: told with file, line and reason.
#pragma once
#include <stdexcept>
#include <string>

namespace sound {

class SourceError : public std::runtime_error {
 public:
  SourceError(const std::string& file, int line, const std::string& reason)
      : std::runtime_error(file + ":" + std::to_string(line) + ": " + reason) {}
};

}  // namespace sound
