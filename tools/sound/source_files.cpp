#include "source_files.h"

#include <stdexcept>

namespace sound {

std::filesystem::path SourceFile(const std::string& path) { return std::filesystem::path(ASSETS) / path; }

void NeedSource(const std::string& path, const std::string& reason) {
  if (!std::filesystem::exists(SourceFile(path)))
    throw std::runtime_error(reason + ": assets/" + path + " is missing");
}

}  // namespace sound
