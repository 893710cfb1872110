// Downloads a file into a place on the device, unless it is there already.
#pragma once
#include <filesystem>

#include "core/http_results.h"
#include "engine/objects/routine.h"

namespace quorvel {

class AssetClient {
 public:
  // Hands out progress, then how it went; the bytes are in the file only. With `cachedHours` above 0 a file
  // that is there counts, however old it is. The backup address is asked when the first one fails.
  static Routine Download(std::string fileUrl, std::filesystem::path absoluteLocalFilePath, int cachedHours,
                          std::string backupUrl);
};

}  // namespace quorvel
