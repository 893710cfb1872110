// Downloads and pictures that are kept on the device. Short texts are read and written with ReadFile and
// WriteFile; what is longer than a frame goes on beside the game:
//
//   Show(co_await LocalFileSystem::ReadBytes(path));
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

  static Answer<std::string> ReadBytes(std::filesystem::path path);               // throws without a file
  static Answer<bool> WriteBytes(std::filesystem::path path, std::string bytes);  // whether the file is whole
};

}  // namespace quorvel
