// A folder for the player's data that lasts as long as one test.
#pragma once
#include <unistd.h>

#include "core/quorvel.h"
#include "engine/store/files.h"

namespace quorvel {

struct DataFolderTest {
  DataFolderTest() { SetDataFolder(path); }
  ~DataFolderTest() {
    SetDataFolder(before);
    std::filesystem::remove_all(path);
  }
  std::filesystem::path before = DataFolder();
  std::filesystem::path path =
      std::filesystem::temp_directory_path() / ("quorvel-core-" + std::to_string(getpid()));
};

}  // namespace quorvel
