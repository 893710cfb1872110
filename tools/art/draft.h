// A file that appears under its name only when it is complete, so that a fault never leaves half of one.
#pragma once
#include <filesystem>
#include <string>

namespace art {

class Draft {
 public:
  explicit Draft(const std::string& file) : file_(std::filesystem::absolute(file)) {
    std::filesystem::create_directories(file_.parent_path());
  }
  Draft(const Draft&) = delete;
  Draft& operator=(const Draft&) = delete;
  ~Draft() {
    std::error_code ignored;
    std::filesystem::remove(Path(), ignored);
  }

  std::string Path() const { return file_.string() + ".draft"; }
  void Publish() const { std::filesystem::rename(Path(), file_); }

 private:
  std::filesystem::path file_;
};

}  // namespace art
