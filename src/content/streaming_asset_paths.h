// Where the files lie that the game was installed with.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/assets/assets.h"

namespace quorvel {

struct StreamingAssetPaths {
  // "maps/tilt"; empty when it was not installed.
  static std::string Get(const std::string& relativePath) { return Assets::Find(relativePath).string(); }

  static std::string ToFileUrl(const std::string& path) {
    return path.starts_with("file") || path.starts_with("jar:file") ? path : "file://" + path;
  }
};

}  // namespace quorvel
