// A folder for the files of one test. Its name is its own, so that tests run side by side, and it goes with
// the test.
#pragma once
#include <unistd.h>

#include <filesystem>

class ScratchFolder {
 public:
  ScratchFolder() { std::filesystem::create_directories(path_); }
  ~ScratchFolder() { std::filesystem::remove_all(path_); }
  ScratchFolder(const ScratchFolder&) = delete;

  operator const std::filesystem::path&() const { return path_; }
  std::filesystem::path operator/(const std::filesystem::path& below) const { return path_ / below; }

 private:
  static inline int made_ = 0;
  std::filesystem::path path_ = std::filesystem::temp_directory_path() /
                                ("quorvel-test-" + std::to_string(getpid()) + "-" + std::to_string(made_++));
};
