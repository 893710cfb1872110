// Downloads and pictures that are kept on the device. Short texts are read and written with ReadFile and
// WriteFile; what is longer than a frame goes on beside the game:
//
//   Routine reading = LocalFileSystem::ReadBytes(path);
//   co_await reading;
//   Show(*reading.Item<std::string>());
#pragma once
#include "core/quorvel.h"
#include "engine/objects/routine.h"
#include "engine/store/files.h"

namespace quorvel {

class LocalFileSystem {
 public:
  static bool Exists(const std::filesystem::path& path);
  static void DeleteFile(const std::filesystem::path& path);
  static void DeleteDirectory(const std::filesystem::path& path);  // with all that is in it

  static Routine ReadBytes(std::filesystem::path path);  // hands out the bytes; throws without a file
  static Routine WriteBytes(std::filesystem::path path,
                            std::string bytes);  // hands out whether the file is whole
};

}  // namespace quorvel
